// For whoever listens only while he is shown or awake. He may be shown twice in a row.
#pragma once

template <class Notice, class Owner, class Method>
void ListenWhile(Notice& notice, bool active, Owner* owner, Method method) {
    if (active)
        notice.AddOnce(owner, method);
    else
        notice.Remove(owner, method);
}

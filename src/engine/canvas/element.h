// What the components of interface objects have in common: a rectangle. Their object gets one with the first of them.
#pragma once

#include "engine/canvas/rectangle.h"

class Element : public Component {
public:
    ~Element() override;
    Rectangle& rectangle() const { return *rectangle_; }

protected:
    // So that a rectangle finds what concerns it without searching.
    enum Kind { kOther, kCanvas, kGroup, kMask, kLayout, kWidthLimit, kGraphic };
    explicit Element(Kind kind = kOther);

private:
    friend class Rectangle;

    Ref<Rectangle> rectangle_;
    Element* next_ = nullptr;
    Kind kind_;
};

template <class T>
T* Rectangle::Find() const {
    if (element_kinds_ & 1u << T::kKind)
        for (Element* element = elements_; element; element = element->next_)
            if (element->kind_ == T::kKind && element->working())
                return static_cast<T*>(element);
    return nullptr;
}

template <class T, class Function>
void Rectangle::ForEach(Function function) const {
    if (element_kinds_ & 1u << T::kKind)
        for (Element* element = elements_; element; element = element->next_)
            if (element->kind_ == T::kKind && element->working())
                function(static_cast<T&>(*element));
}

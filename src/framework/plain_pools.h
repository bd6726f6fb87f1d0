// Pools of plain records, which are used again and not made anew.
#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

// Makes them and owns them. Those that have been free longest come first.
template <class T>
class SimplePooler {
public:
    virtual ~SimplePooler() = default;

    virtual T* Get() {
        if (_pool.empty())
            _pool.push_back(std::make_unique<T>());
        T* taken = _objects.emplace_back(std::move(_pool.front())).get();
        _pool.erase(_pool.begin());
        return taken;
    }
    // One that isn't handed out stays as it is.
    virtual void Return(T* object_to_return) {
        auto found =
            std::find_if(_objects.begin(), _objects.end(), [=](auto& held) { return held.get() == object_to_return; });
        if (found == _objects.end())
            return;
        std::unique_ptr<T> returned = std::move(*found);
        _objects.erase(found);
        ResetObject(*returned);
        _pool.push_back(std::move(returned));
    }
    virtual void ReturnAll() {
        for (std::unique_ptr<T>& returned : std::exchange(_objects, {})) {
            ResetObject(*returned);
            _pool.push_back(std::move(returned));
        }
    }

protected:
    // Clears one for its next user.
    virtual void ResetObject(T&) {}

private:
    std::vector<std::unique_ptr<T>> _objects;  // handed out
    std::vector<std::unique_ptr<T>> _pool;     // free
};

// Keeps values that others make: where none is free, it hands out an empty one.
template <class T>
class GenericPooler {
public:
    virtual ~GenericPooler() = default;

    virtual T Get() {
        T taken{};
        if (!_generic_objects_pool.empty()) {
            taken = _generic_objects_pool.front();
            _generic_objects_pool.erase(_generic_objects_pool.begin());
        }
        _generic_objects.push_back(taken);
        return taken;
    }
    virtual void Return(T generic_object) {
        if (TakeOut(_generic_objects, generic_object))
            _generic_objects_pool.push_back(generic_object);
    }
    virtual void ReturnAll() {
        for (const T& returned : std::exchange(_generic_objects, {}))
            _generic_objects_pool.push_back(returned);
    }
    virtual void Remove(T generic_object) {
        TakeOut(_generic_objects, generic_object);
        TakeOut(_generic_objects_pool, generic_object);
    }
    virtual const std::vector<T>& GetActive() const { return _generic_objects; }
    virtual int GetCountActive() const { return int(_generic_objects.size()); }

private:
    static bool TakeOut(std::vector<T>& list, const T& value) {
        auto found = std::find(list.begin(), list.end(), value);
        if (found == list.end())
            return false;
        list.erase(found);
        return true;
    }

    std::vector<T> _generic_objects;       // handed out
    std::vector<T> _generic_objects_pool;  // free
};

// The counted base of everything that lives in the game, and the two ways to hold it:
// a Ref owns its object, a Weak follows it and turns null when it is destroyed.
//
// Objects live on the main thread. Other threads exchange plain values and post work (MainThread.h).
#pragma once

#include "engine/base/Memory.h"

#include <cstddef>
#include <string>
#include <type_traits>
#include <typeinfo>
#include <utility>

namespace engine {

class Object {
public:
	Object(const Object&) = delete;
	Object& operator=(const Object&) = delete;
	virtual ~Object();

	/// The plain name of the object's class, for logs.
	std::string getClassName() const;

	/// How many Refs hold the object.
	int getOwnerCount() const { return owners_; }

	static void* operator new(std::size_t size) { return Memory::take(size); }
	static void operator delete(void* memory, std::size_t size) { Memory::give(memory, size); }

protected:
	Object() = default;

private:
	template <class>
	friend class Ref;
	template <class>
	friend class Weak;

	/// Shared by all Weaks of one object; outlives it until the last of them is gone.
	struct Link {
		const Object* object;
		int followers;
	};

	void own() const { ++owners_; }
	void disown() const
	{
		if (--owners_ == 0)
			destroy();
	}
	void destroy() const;
	Link* follow() const;
	static void unfollow(Link* link);

	mutable int owners_ = 0;
	mutable Link* link_ = nullptr;
};

/// A pointer to a U is one to a T too.
template <class U, class T>
concept Pointing = std::is_convertible_v<U*, T*>;

/// Owns an object. A Ref may be made from a plain pointer at any time, from `this` too, but not inside a constructor.
/// An object on the stack goes with its scope and not with its last Ref, which must be gone by then.
template <class T>
class Ref {
public:
	Ref() = default;
	Ref(std::nullptr_t) {}
	Ref(T* object) : object_(object) { own(); }
	Ref(const Ref& other) : object_(other.object_) { own(); }
	Ref(Ref&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
	template <Pointing<T> U>
	Ref(const Ref<U>& other) : object_(other.get())
	{
		own();
	}
	template <Pointing<T> U>
	Ref(Ref<U>&& other) noexcept : object_(std::exchange(other.object_, nullptr))
	{}
	~Ref() { disown(object_); }

	Ref& operator=(Ref other) noexcept
	{
		std::swap(object_, other.object_);
		return *this;
	}

	T* get() const { return object_; }
	T* operator->() const { return object_; }
	T& operator*() const& { return *object_; }
	/// `for (auto x : *makeList())` would walk a list that has gone: put the Ref into a variable first.
	T& operator*() const&& = delete;
	explicit operator bool() const { return object_ != nullptr; }

	/// A Ref may be passed wherever a plain pointer is asked for.
	operator T*() const { return object_; }

private:
	template <class>
	friend class Ref;

	void own() const
	{
		if (object_)
			static_cast<const Object*>(object_)->own();
	}
	static void disown(T* object)
	{
		if (object)
			static_cast<const Object*>(object)->disown();
	}

	T* object_ = nullptr;
};

/// Follows an object without keeping it alive.
template <class T>
class Weak {
public:
	Weak() = default;
	Weak(std::nullptr_t) {}
	Weak(T* object) : link_(object ? static_cast<const Object*>(object)->follow() : nullptr), object_(object) {}
	Weak(const Ref<T>& object) : Weak(object.get()) {}
	Weak(const Weak& other) : link_(other.link_), object_(other.object_)
	{
		if (link_)
			++link_->followers;
	}
	Weak(Weak&& other) noexcept
	    : link_(std::exchange(other.link_, nullptr)), object_(std::exchange(other.object_, nullptr))
	{}
	~Weak()
	{
		if (link_)
			Object::unfollow(link_);
	}

	Weak& operator=(Weak other) noexcept
	{
		std::swap(link_, other.link_);
		std::swap(object_, other.object_);
		return *this;
	}

	/// The object, or null once it has been destroyed.
	T* get() const { return link_ && link_->object ? object_ : nullptr; }
	T* operator->() const { return get(); }
	explicit operator bool() const { return get() != nullptr; }
	operator T*() const { return get(); }

private:
	Object::Link* link_ = nullptr;
	T* object_ = nullptr;
};

/// Builds a T and calls its `init` with the arguments; null when `init` answers false.
/// The `create` functions of all classes are made of this.
template <class T, class... Args>
Ref<T> make(Args&&... args)
{
	Ref<T> object(new T);
	if (!object->init(std::forward<Args>(args)...))
		return nullptr;
	return object;
}

/// Is it a T and nothing more?
template <class T>
bool isExactly(const Object* object)
{
	// One program has one description of each type; comparing their names, as == does, would cost ten times as much.
	return object && &typeid(*object) == &typeid(T);
}

/// The object as a T, or null when it is none (or is null).
template <class T, class U>
T* as(U* object)
{
	if constexpr (std::is_final_v<T> && requires { static_cast<T*>(object); })
		return isExactly<T>(object) ? static_cast<T*>(object) : nullptr;
	else
		return dynamic_cast<T*>(object);
}
template <class T, class U>
T* as(const Ref<U>& object)
{
	return as<T>(object.get());
}

/// Is it a T, or derived from T?
template <class T>
bool is(const Object* object)
{
	return as<const T>(object) != nullptr;
}

} // namespace engine

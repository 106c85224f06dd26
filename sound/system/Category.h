// A handle on a category. What it asks for takes effect on the category at once, on its sounds with the next update.
#pragma once

class Category {
public:
	/// Numbers start at 1.
	explicit Category(int number) : number_(number) {}

	// 0, or -1 when there is no such category. Times are in milliseconds.
	int Stop(int fadeOut) const;
	int PauseOn(int fadeOut) const;
	int PauseOff(int fadeIn) const;
	int SetVolume(float volume, int time) const;

	// 0 when there is no such category.
	float GetVolume() const;
	int GetUsingCount() const;
	int GetMaxCount() const;

private:
	int number_;
};

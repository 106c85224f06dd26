// An effect of the battle and its results: played once or in a loop, after a wait if need be. A notice tells its end.
//
// A wait of n lasts n − 1 updates.
#pragma once

#include "Classes/kamostudioUtil/AnimeEditerImage.h"

class EffectImage : public AnimeEditerImage {
public:
	static Ref<EffectImage> create();

	/// After each return of a looping effect to its start it waits this long.
	int repeatWait = 0;

	// --- setting up, after the data --------------------------------------------------------------------------------

	void setAnimStartAndEnd(int start, int end);
	void setAnimEnd(int end) { end_ = end; }
	/// A load switches looping off.
	using AnimeEditerImage::setLoopFlag;
	/// Stays to be seen after its end.
	void setNotErase(bool stays) { staysAtEnd_ = stays; }
	void setWait(int frames) { wait_ = frames; }
	int getWaitCount() const { return wait_; }
	/// Shows while it waits.
	void setWaitView(bool shows) { showsWhileWaiting_ = shows; }
	/// Posted once, without an object, when the last frame is reached.
	void setFinishEventName(const std::string& name) { finishName_ = name; }
	void setFrame(int frame) { frame_ = frame; }

	/// The unit that it belongs to, for the battle to read back; followed weakly.
	void setTarget(Object* unit) { target_ = unit; }
	Object* getTarget() const { return target_; }
	template <class T>
	T* getTarget() const
	{
		return as<T>(getTarget());
	}

	// --- running -----------------------------------------------------------------------------------------------------

	void imageloaded() override;
	void frameUpdate() override;
	void viewUpdate() override;

	/// By the engine's clock, until the next update.
	void play();
	void pause();
	void stop();

	/// The end is reached.
	bool isChangedAnimation() const { return unsigned(current_) >= unsigned(end_); }
	/// Counted from the start.
	int getAnimeFrameIndex() const { return current_ - start_; }
	int getAnimeFrameIndexReal() const { return current_; }

	// --- for thrown objects, whose frames come in blocks of 30 -------------------------------------------------------

	void setAddAnimFrame(int step) { step_ = step; }
	/// Goes on by the step, never into the next block. Answers the block it came from.
	int addAnimIndex();

	/// Loads the file and asks whether the armature has the movement.
	static bool isContainArmatureName(const std::string& file, const std::string& dataName,
	                                  const std::string& movement);
	/// Puts "<picture>.png" behind the frame "<frame>.png", at the frame's size.
	static void changeTexture(const std::string& picture, const std::string& frame);

private:
	int wait_ = 0, frame_ = 0, step_ = 0;
	bool showsWhileWaiting_ = false, staysAtEnd_ = false;
	std::string finishName_;
	Weak<Object> target_;
};

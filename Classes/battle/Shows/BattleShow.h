// An armature of the battle scene, such as the start, the victory or a boss's introduction. The battle's loop steps it,
// and it plays the sounds that its frames name. It lies in the middle of the screen until it is put elsewhere.
#pragma once

#include "Classes/kamostudioUtil/EffectImage.h"

class BattleShow final : public EffectImage {
public:
	/// In place of a last frame: the movement's own.
	static constexpr int wholeMovement = -1;

	/// From the file of that name among the layouts. It plays once.
	static Ref<BattleShow> create(const std::string& armature, const std::string& movement, int lastFrame);
	static Ref<BattleShow> create(const std::string& file, const std::string& armature, const std::string& movement,
	                              int lastFrame);
	/// Reads a file now, so that its show begins without a stall.
	static void preload(std::string_view file);

	/// Shows it, and plays these frames of a movement.
	void playFrames(const std::string& movement, int firstFrame, int lastFrame);
	/// The node takes the bone's place and fades with it; null leaves the bone empty.
	void setBone(std::string_view bone, Ref<Node> node);

	void frameUpdate() override;

private:
	std::vector<std::pair<int, std::string>> sounds_; // by frame
	int heardFrame_ = -1;
};

/// Takes a show off the screen and forgets it; harmless for none.
void removeShow(Ref<BattleShow>& show);

/// One logic frame further, and one look at the screen, for those that are there.
void stepFrames(std::initializer_list<BattleShow*> shows);
void stepViews(std::initializer_list<BattleShow*> shows);

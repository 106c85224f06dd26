// Loads an armature file and makes armatures of it, whose frame events can play their sounds. The file's data goes when
// its last loader lets go; armatures that exist keep their own.
#pragma once

#include "engine/armature/Armature.h"
#include "util/Game.h"

class AnimeLoader : public Object {
public:
	static Ref<AnimeLoader> create();
	static Ref<AnimeLoader> create(const std::string& file);
	~AnimeLoader() override;
	bool init() { return true; }

	/// In place of the file before. The armature is named like the file.
	void loadFile(const std::string& file);
	void releaseFile();
	/// Empty when it couldn't be read.
	const std::string& getFile() const { return file_; }
	const std::string& getArmatureName() const { return name_; }
	/// The file was there and holds the armature.
	bool isLoaded() const;

	/// Never null; an empty one when there is none.
	Ref<Armature> createArmature() const;
	/// Its sounds are heard for as long as this loader lives.
	Ref<Armature> createArmatureWithDefaultFrameEvent();
	void setDefaultFrameEvent(Armature* armature);
	void defaultFrameEvent(Bone* bone, const std::string& event, int frame, int currentFrame);

private:
	std::string file_, name_;
};

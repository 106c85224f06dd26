// A member of the guild as a small figure that walks about: a few steps to the side, a rest, a few steps more, always
// within its range. The field around it (UnitAvatarFieldLayer) moves it on.
#pragma once

#include "engine/armature/Armature.h"
#include "engine/scene/Sprite.h"
#include "util/Game.h"

class UnitAvatarLayer : public Sprite {
public:
	/// Of its name or its balloon, from its feet.
	static constexpr Point overhead{0, 86};

	/// The record names the figure and tells how long it stands and walks. Null without such a figure.
	static Ref<UnitAvatarLayer> create(const Dictionary* graphic);
	bool init(const Dictionary* graphic);

	/// Where it may walk, in the field's points. It starts at the centre, or so far from it if that lies inside.
	void setMoveRange(Point center, Size size, Point start);
	Point getCharPos() const { return center_ + offset_; }
	/// Standing it begins to walk, walking it stops; for one to two seconds.
	void setMoveRandom();

	/// Over its head.
	void setCharacterName(std::string_view name);
	const std::string& getCharacterName() const { return name_; }
	/// What the name covers, from `overhead`.
	const Rect& getNameArea() const { return nameArea_; }
	bool isNameVisible() const { return namePlate_->isVisible(); }
	void setNameVisible(bool visible) { namePlate_->setVisible(visible); }

	/// It has something to say, and stands still for eight seconds.
	void setMessage(std::string text, int number);
	const std::string& getMessage() const { return message_; }
	/// −1 before the first.
	int getMessageNumber() const { return messageNumber_; }

	/// So many frames have passed.
	void nextFrame(int frames);

	/// True while it walks, whatever the name says.
	bool isWait() const { return step_ != 0; }

private:
	void setWait();
	void setMove(float step);
	void moveWithFrame(int frames);
	void showFrames(int first, int count);
	bool isInside(Point offset) const;

	Ref<Armature> figure_;
	const Ref<Node> namePlate_ = Node::create();
	Rect nameArea_;
	std::string name_, message_;
	int messageNumber_ = -1;
	int waitFrames_ = 0, walkFrames_ = 0;
	int first_ = 0, count_ = 0, current_ = 0; // of the part of the movement that runs

	Point center_, offset_;
	Size range_;
	float step_ = 0; // points a frame, to the right
	int countdown_ = -1;
};

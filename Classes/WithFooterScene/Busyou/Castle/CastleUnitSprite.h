// A besieger who strolls about one of five places before a castle, with his name over him and now and then a word.
//
//     const auto man = CastleUnitSprite::create();
//     man->setAnimeData(graphics, unit, 0);
//     man->setPosType(2);
//     man->playAction();
#pragma once

#include "Classes/WithFooterScene/Busyou/Castle/CastleUnitSpriteBase.h"

class CastleUnitSprite : public CastleUnitSpriteBase {
public:
	static Ref<CastleUnitSprite> create() { return make<CastleUnitSprite>(); }
	CastleUnitSprite();
	~CastleUnitSprite() override;

	/// Puts him somewhere in the area, 0 to 4, with its name plate and balloon.
	void setPosType(int area);
	/// How far above his place the plate hangs.
	void setNameOffset(float y);
	/// In whole points a frame, at least 1.
	void setSpeed(float speed) { speed_ = std::max(1, toInt(speed)); }

	/// From now on he rests and walks by turns.
	void playAction();
	void playStopAction();
	void playMoveAction();

	void update(float seconds) override;

private:
	/// One of 18 even steps from `from` on, short of `to`.
	static float getRandom(float from, float to);
	Point getNextTarget() const;
	void play(BattleUnitImage::Action action);
	void replacePart(Ref<Widget>& part, const char* layout);
	void updateBalloon();

	int area_ = 0, speed_ = 2;
	bool facesRight_ = false;
	float nameOffset_ = 0;
	Ref<Widget> namePlate_, balloon_;
	int balloonFrames_; // until it comes or goes
};

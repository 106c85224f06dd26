// A widget that holds the figure of a besieger.
#pragma once

#include "Classes/kamostudioUtil/BattleUnitMyImage.h"
#include "engine/ui/Widget.h"

class CastleUnitSpriteBase : public Widget {
public:
	/// From the soldiers' graphic records. All besiegers look alike, whatever their unit and kind.
	void setAnimeData(const Dictionary* table, int unit, int kind);
	/// Null before that.
	BattleUnitMyImage* getImage() const { return image_; }

	void onEnter() override;
	void update(float seconds) override;

private:
	Ref<BattleUnitMyImage> image_;
};

// The editor before a battle of the endless league. The deck and its members are fixed; the living can be moved.
#pragma once

#include "Classes/WithFooterScene/Busyou/Formation/FormationLayerHelper.h"

class FormationLayerHelperMugen : public FormationLayerHelper {
public:
	static Ref<FormationLayerHelperMugen> create()
	{
		return createEditor<FormationLayerHelperMugen>(SCENE::beforeBattle);
	}

	int getClassID() const override { return 2; }

protected:
	bool isMugen() const override { return true; }
	void initLayer() override;
	void initLayerDeckName() override {}
	void updateLayerDeckName(bool) override { FormationLayerHelper::updateLayerDeckName(false); }
	PowerTotals getTotalAtk() const override { return formation_.getPower(true); }
	void popup_busyou_info_param(BusyouInfoLayer& popup) override { popup.setIsMugenSokko(true); }
	void shortPressedLP(Object* object) override;
};

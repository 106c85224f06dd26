// The home page's word that a player might suit the guild, with ways to his profile and to more like him.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "model/GuildUserData.h"

enum class RecommendedPopupLayerEvent { closed = 0 };
enum class UserDetailLayerEvent;

class RecommendedPlayerPopupLayer : public Layer {
public:
	static Ref<RecommendedPlayerPopupLayer> create() { return make<RecommendedPlayerPopupLayer>(); }
	bool init() override;
	void setUserData(GuildUserData* user);
	void show();

	Callback<RecommendedPlayerPopupLayer*, RecommendedPopupLayerEvent> listener;

	void onExit() override;

protected:
	virtual void onClose() { removeFromParent(); }
	virtual void onDetail();
	virtual void onOther();
	/// The first call puts that layout of the popup's folder into its place.
	Widget* initParts(std::string_view layout);
	/// The request's tag is the page.
	void onHttpSuccessPage();

	Ref<LayoutGroup> group_;

private:
	void onHttpSuccessUser();
	void onUserDetailLayerEvent(Node* profile, UserDetailLayerEvent event);

	Ref<GuildUserData> user_;
	Weak<Widget> parts_;
};

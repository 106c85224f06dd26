/*
 * Lets a player enter a transfer code and a password and takes over the identity that the server
 * returns. onReturn checks the input and the room for storing before it sends the request;
 * onHttpSuccess stores the identity first, then the new transfer code, and reports success.
 * Confirming that dialog restarts the game from the maker's logo, while cancelling goes back to
 * the loading scene.
 */
#include "Classes/TitleScene/TakeOverCodeScene.h"

#include "Classes/TitleScene/LoadingScene.h"
#include "Classes/TitleScene/MakerLogoScene.h"
#include "Classes/WithFooterScene/WithFooterScene.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "engine/scene/Stage.h"
#include "engine/storage/Settings.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "util/FileResource.h"

static constexpr int groupTag = 1234, rootTag = 1500, codeTag = 2000, passwordTag = 3000;

Ref<Scene> TakeOverCodeScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<TakeOverCodeScene>());
	return scene;
}

void TakeOverCodeScene::onEnterTransitionDidFinish()
{
	Layer::onEnterTransitionDidFinish();
	group_ = LayoutGroup::create();
	if (const Ref<Widget> root = ui::tryLoad("1_3_3_transfer_cord/11_9_5_serial")) {
		root->setTag(rootTag);
		group_->addWidget(root);
	}
	addChild(group_, 0, groupTag);
	UIWidgetUtil::setButtonSelector(group_, "btn_enter", {this, &TakeOverCodeScene::onReturn});
	UIWidgetUtil::setButtonSelector(group_, "btn_cancel", {this, &TakeOverCodeScene::onBack});

	codeBox_ = makeEditBox("imput_cord", codeTag, "こちらから引き継ぎコードを入力");
	passwordBox_ = makeEditBox("imput_password", passwordTag, "こちらからパスワードを入力");
	if (passwordBox_)
		passwordBox_->setMasked(true);
	static constexpr int banner = 16;
	UIWidgetUtil::setImage(group_, "133_banner", FileResource::getBanner(banner));
	setBackKeyEnabled(true);
}

Ref<EditBox> TakeOverCodeScene::makeEditBox(std::string_view panel, int tag, std::string_view placeholder)
{
	// Both panels name their field "txt_field_serial", so the search has to start from the panel
	// and not from the whole group.
	const Ref<TextField> field(WidgetTree(group_->getByName(panel)).find<TextField>("txt_field_serial"));
	if (!field)
		return nullptr;
	// The box is made from the layout's field, joins the same parent and only then replaces it.
	// The local Ref keeps the field alive until it has been removed.
	const Ref<EditBox> box = UIWidgetUtil::createEditBox(field, 1);
	box->setText("");
	box->setInput(EditBox::Input::url);
	box->setPlaceholder(placeholder);
	field->getParent()->addChild(box, 0, tag);
	field->removeFromParent();
	return box;
}

void TakeOverCodeScene::onReturn()
{
	const std::string code = codeBox_ ? codeBox_->getText() : "";
	const std::string password = passwordBox_ ? passwordBox_->getText() : "";
	// The checks run in this order and show one message at a time, so with both inputs empty only
	// the code is asked for.
	if (code.empty())
		DialogLayer::createOKMiddle("エラー", "引き継ぎコードを入力してください")->show();
	else if (password.empty())
		DialogLayer::createOKMiddle("エラー", "パスワードを入力してください")->show();
	else if (!hasRoomForUUID()) // with the request the old device loses the player
		Screens::get().showNoRoom({});
	else
		QVAPIHelper::callTransfer(code, password, {this, &TakeOverCodeScene::onHttpSuccess}, {}, -1);
}

void TakeOverCodeScene::onHttpSuccess()
{
	const QVDataPool& pool = dataPool();
	const std::string identity = pool.getString("key1").value_or("");
	// Without an identity in the answer nothing is written, and the one on this device stays as it
	// is.
	if (identity.empty()) {
		RefusedRequest::showNotReached();
		return;
	}
	// Storing can still fail although room was checked before the request. In that case neither
	// the transfer code is saved nor success reported.
	if (!writeUUID(identity))
		return Screens::get().showNoRoom({});
	// The answer may lack a code; the stored one is then left alone.
	if (const auto code = pool.getString("transfer.code")) {
		settings::setText("transfer_code", *code);
		settings::flush();
	}
	DialogLayer::createOKMiddle("データ引き継ぎ", "データ引き継ぎが完了しました。", {this, &TakeOverCodeScene::onTop})
	    ->show();
}

void TakeOverCodeScene::onTop()
{
	// The whole scene is replaced by the launch sequence, instead of going back to the loading
	// scene as onBack does.
	Stage::get().replaceScene(MakerLogoScene::scene(MakerLogoScene::launchInit));
}

void TakeOverCodeScene::onBack()
{
	Stage::get().replaceScene(LoadingScene::scene());
}

void TakeOverCodeScene::keyBackClicked()
{
	// The back key is ignored while either kind of popup is open or the footer scene has it
	// switched off, so it can't leave the scene underneath a dialog.
	if (!UIWidgetUtil::isShowedKamoStudioBasePopup() && !DialogLayer::isShowedPopup() &&
	    WithFooterScene::getBackKeyEnable())
		onBack();
}

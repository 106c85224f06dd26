/*
 * Asks for a name and an optional code, has them confirmed and then makes the account with three
 * requests in a row: user, PC data, tutorial progress. All of them go out through send and come
 * back to one pair of handlers, which tell them apart by the connection's request tag. failed_
 * holds the request to go on with, so that a new confirmation after an error resumes there and
 * does not create a second user.
 */
#include "Classes/TitleScene/NewGameScene.h"

#include "Classes/SceneController.h"
#include "Classes/kamostudioUtil/Ui.h"
#include "Classes/layer/DialogLayer.h"
#include "Classes/layer/RefusedRequest.h"
#include "net/KamoronExt.h"
#include "net/QVAPIHelper.h"
#include "net/QVDataPool.h"
#include "net/Screens.h"
#include "net/ZKNetConnection.h"
#include "util/AppUtil.h"

namespace {

constexpr Color white{255, 255, 255}, red{255, 0, 0}, grey{192, 192, 192};

constexpr char codeHint[] = "※コードをお持ちでない場合は、何も入力しなくて構いません。\n"
                            "※コードは後から入力することも可能です。";

constexpr int codeAcceptedMessage = 27;
constexpr int nameGiven = 204; // a step of the tutorial

/// The requests that make an account, one after the other.
enum Tag { createUser = 20, createPcData = 21, tellProgress = 22 };

} // namespace

Ref<Scene> NewGameScene::scene()
{
	const Ref<Scene> scene = Scene::create();
	scene->addChild(make<NewGameScene>());
	return scene;
}

void NewGameScene::onEnter()
{
	initLayer();
	Layer::onEnter();
}

void NewGameScene::initLayer()
{
	group_ = ui::addLayout(*this, "13_3_input_name");
	UIWidgetUtil::setButtonSelector(group_, "btn_ok", {this, &NewGameScene::onReturn});

	nameBox_ = makeEditBox("txt_field_name");
	codeBox_ = makeEditBox("txt_field_cord");
	if (codeBox_)
		codeBox_->setInput(EditBox::Input::url);
	UIWidgetUtil::setLabel(group_, "txt_cord_1",
	                       "・プレイヤー名は、全角2〜7文字分でご入力ください。\n"
	                       "・大文字、小文字、全角、半角の入力にご注意ください。");
	showMessages("", "");
	UIWidgetUtil::setVisible(group_, "img_input_cord", isNeedCodeInput());
	UIWidgetUtil::setVisible(group_, "bg_ten", false);
}

Ref<EditBox> NewGameScene::makeEditBox(std::string_view name)
{
	const Ref<TextField> field(group_->getByName<TextField>(name));
	if (!field)
		return nullptr;
	// The layout's field is only a pattern for the edit box, which takes its place. The box has to
	// be added first: once removed, the field has no parent left to ask for.
	const Ref<EditBox> box = UIWidgetUtil::createEditBox(field, 1.5f);
	field->getParent()->addChild(box);
	field->removeFromParent();
	return box;
}

bool NewGameScene::isNeedCodeInput()
{
	return dataPool().isReview() != 1;
}

// An empty name message leaves its label blank, and an empty code message brings back the grey
// hint, so two empty strings reset both labels.
void NewGameScene::showMessages(std::string_view name, std::string_view code)
{
	UIWidgetUtil::setLabel(group_, "txt_cord", name);
	UIWidgetUtil::setLabelColor(group_, "txt_cord", name.empty() ? white : red);
	UIWidgetUtil::setLabel(group_, "txt_cord_warning", code.empty() ? codeHint : code);
	UIWidgetUtil::setLabelColor(group_, "txt_cord_warning", code.empty() ? grey : red);
}

// --- asking ----------------------------------------------------------------------------------------------------------

void NewGameScene::onReturn()
{
	name_ = nameBox_ ? nameBox_->getText() : "";
	code_ = codeBox_ ? codeBox_->getText() : "";
	if (name_.empty()) {
		UIWidgetUtil::setLabel(group_, "txt_cord", "プレイヤー名が入力されていません。\n再度入力をお願いします。");
		UIWidgetUtil::setLabelColor(group_, "txt_cord", red);
		return;
	}
	static constexpr int shownCharacters = 17; // sixteen, when it has to be cut
	std::string text = "以下の内容でよろしいですか？\n \n \nあなたの名前：" +
	                   AppUtil::substringWithPeriod(name_, shownCharacters) + "\n";
	if (isNeedCodeInput())
		text += " \n　招待コード：" + (code_.empty() ? "なし" : code_) + "\n";
	DialogLayer::createYesNoMiddle("プレイヤー名確認", text, {this, &NewGameScene::onConfirmOK}, {})->show();
}

void NewGameScene::onConfirmOK()
{
	// failed_ is 0 at first, which send treats like createUser; after an error it is the request
	// to repeat. A second Yes while a request is under way is ignored.
	if (!isRequesting_)
		send(failed_);
}

// --- making the account ----------------------------------------------------------------------------------------------

void NewGameScene::send(int request)
{
	const Callback<> onSuccess(this, &NewGameScene::onHttpSuccess), onError(this, &NewGameScene::onHttpError);
	isRequesting_ = true;
	failed_ = request; // until it has succeeded
	switch (request) {
	case createPcData:
		// If the identity cannot be written, no request goes out and no handler will run, so
		// isRequesting_ is cleared here. failed_ still names this step, and the next Yes tries it
		// again.
		if (!writeUUID(identity_)) {
			isRequesting_ = false;
			return Screens::get().showNoRoom({});
		}
		QVAPIHelper::callCreatePcData(onSuccess, onError, createPcData);
		break;
	case tellProgress:
		QVAPIHelper::callTutorialProgress(nameGiven, onSuccess, onError, tellProgress);
		break;
	default:
		// Kept in identity_, because createPcData writes it only after the user has been accepted.
		identity_ = AppUtil::createUserID();
		QVAPIHelper::callCreateUser(identity_, name_, code_, onSuccess, onError, createUser);
	}
}

void NewGameScene::callNextApi()
{
	send(createPcData);
}

void NewGameScene::onHttpSuccess()
{
	isRequesting_ = false;
	switch (ZKNetConnection::getInstance().requestTag) {
	case createUser:
		// The name is taken now, by this player: whatever fails from here on is tried again with it.
		for (EditBox* const box : {nameBox_.get(), codeBox_.get()})
			if (box)
				box->setTouchEnabled(false);
		// Set before the dialog opens, since send runs only when the dialog calls back. A Yes that
		// came in between would go on with the PC data.
		failed_ = createPcData;
		// With a code, the next request waits for the dialog; without one, or if the dialog cannot
		// be made, it follows at once.
		if (const Ref<DialogLayer> dialog =
		        code_.empty() ? nullptr
		                      : DialogLayer::createByDataID(codeAcceptedMessage, {this, &NewGameScene::callNextApi}))
			dialog->show();
		else
			callNextApi();
		break;
	case createPcData:
		send(tellProgress);
		break;
	case tellProgress:
		SceneController::sharedController().setNextTutorialScene(TargetScenes::tutorialStory, nameGiven);
		break;
	}
}

void NewGameScene::onHttpError()
{
	isRequesting_ = false;
	// Only createUser carries input that the player can correct. For the later requests failed_ is
	// enough, and the next Yes repeats the one that failed.
	if (ZKNetConnection::getInstance().requestTag == createUser)
		showRefusal();
}

void NewGameScene::showRefusal()
{
	const QVDataPool& pool = dataPool();
	const int error = pool.getErrorCode();
	// Each of these codes concerns one of the two inputs; the empty argument resets the message of
	// the other.
	switch (error) {
	case 3000:
		return showMessages("入力されたプレイヤー名は使用できません。\n再度入力をお願いします。", "");
	case 3001:
		return showMessages("プレイヤー名は、全角2〜7文字分でご入力ください。\n再度入力をお願いします。", "");
	case 3002:
		return showMessages("", "入力された招待コードは無効です。\nご確認の上、再入力して下さい。");
	case 3005:
		return showMessages("入力されたプレイヤー名はすでに使用されています。\n再度入力をお願いします。", "");
	}
	if (error < 0) {
		RefusedRequest::showNotReached();
		return;
	}
	RefusedRequest::showServerText();
	showMessages("", "");
}

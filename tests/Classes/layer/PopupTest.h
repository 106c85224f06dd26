// What the tests of popups and dialogs share: the message dialog's layout, a finger, and an owner that notes its calls.
#pragma once

#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Robot.h"
#include "engine/ui/Widgets.h"
#include "tests/Classes/ToolkitTest.h"

class PopupTest : public ToolkitTest {
protected:
	PopupTest()
	{
		for (const char* name : {"12_1_1_dialog/12_1_1_dialog", "12_1_1_dialog/middle"})
			writeLayout(name, dialogLayout);
	}

	/// Below "systemscenes/", from the short form.
	void writeLayout(const std::string& name, std::string_view source) const
	{
		std::vector<std::string> errors;
		const auto json = layouts::fromSource(source, errors);
		EXPECT_THAT(errors, testing::IsEmpty());
		write("systemscenes/" + name + ".ExportJson", json.value_or(""));
	}

	/// Past the opening movement.
	void open() { robot.seconds(0.2); }

	/// Notes which of its functions were called, in order.
	struct Owner : Object {
		std::string calls;
		void first() { calls += "1"; }
		void second() { calls += "2"; }
	};

	static constexpr std::string_view dialogLayout = R"(
panel root 0,0 640x960 touchable
	text txt_title 320,840 text=title
	text txt_dialog 60,640 520x30 anchor=0,1 fontSize=24 color=#102030
	text txt_attention 320,400 !visible
	scroll scroll_contents 55,212 530x300 inner=530,300 direction=vertical !touchable
	panel img_item 0,0 640x0 !visible
		image img_base1 100,500 50x50
			image img_item1 0,0 40x40
		text txt_item1 100,450
		text txt_item11 100,430
		text txt_item12 100,410
		image img_base2 200,500 50x50
			image img_item2 0,0 40x40
		text txt_item2 200,450
		text txt_item21 200,430
		text txt_item22 200,410
	panel btn_type1 0,0 640x0 !visible
		button btn_ok 320,150 100x50
		panel btn_close 0,0 640x0
			button btn_x 600,840 50x50
	panel btn_type2 0,0 640x0 !visible
	panel btn_type3 0,0 640x0 !visible
		button btn_yes 200,150 100x50
		button btn_no 440,150 100x50
	panel btn_type4 0,0 640x0 !visible
		button btn_close 320,150 100x50
)";

	Robot robot;
	const Ref<Owner> owner{new Owner};
};

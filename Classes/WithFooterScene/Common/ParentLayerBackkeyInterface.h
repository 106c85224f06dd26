// A page whose back key its cells and their dialogs switch off while they are open, and on again afterwards.
#pragma once

class ParentLayerBackkeyInterface {
public:
	virtual ~ParentLayerBackkeyInterface() = default;
	virtual void setParentBackkeyEnable(bool enable) = 0;
};

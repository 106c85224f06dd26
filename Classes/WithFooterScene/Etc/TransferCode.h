// What the player needs on another device, as the server last told it.
#pragma once

#include "engine/storage/Settings.h"
#include "net/QVDataPool.h"

class TransferCode {
public:
	/// "" when the server hasn't told any.
	static std::string getCode() { return dataPool().getString("transfer.code").value_or(""); }
	static std::string getPassword() { return dataPool().getString("transfer.password").value_or(""); }

	/// Keeps the code for the title screen, once there is a password to go with it.
	static void keep()
	{
		if (getCode().empty() || getPassword().empty())
			return;
		settings::setText("transfer_code", getCode());
		settings::flush();
	}
};

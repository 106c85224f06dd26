// All registered banks, by their ids.
#pragma once

#include "sound/bank/BankImpl.h"
#include "sound/runtime/FixedList.h"
#include "sound/runtime/Mutex.h"

#include <memory>

namespace ZORV {

class BankRegistry {
public:
	/// Drops whatever was registered.
	static void initialize();
	static void release();

	/// Its new id, or 0 and a log line.
	static BankID add(std::unique_ptr<BankImpl> bank, const INIT_PARAM& param);
	/// From now on the bank makes no sounds. It goes when none of its sounds is left: -1 as long as there are some, or,
	/// if the caller wants to wait, they are stopped and 0 comes when they have gone. 0 also for an unknown id.
	static int remove(BankID id, bool wait);

	static int getCount();
	static void update();
	/// The bank whose sound this is, or 0.
	static BankID findOwner(SoundHandle sound);

	/// What `use(BankImpl&)` answers, with the registry locked; `otherwise` when there is no such bank.
	template <class Use, class Result>
	static Result with(BankID id, Result otherwise, Use use)
	{
		const Lock lock(mutex);
		BankImpl* bank = find(id);
		return bank ? Result(use(*bank)) : otherwise;
	}

private:
	static BankImpl* find(BankID id);

	static Mutex mutex;
	static FixedList<std::unique_ptr<BankImpl>> banks;
};

} // namespace ZORV

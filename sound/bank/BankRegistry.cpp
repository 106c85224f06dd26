/*
 * Owns the banks and finds them by id. An id carries its slot, and find compares the whole id with
 * that of the bank in the slot, so that an old id doesn't reach a newer bank. Removing marks the
 * bank first and destroys it only when its list of sounds is empty, polling for this if the caller
 * waits.
 */
#include "sound/bank/BankRegistry.h"

#include "sound/runtime/Log.h"
#include "sound/runtime/Thread.h"
#include "sound/runtime/Timer.h"
#include "sound/system/UpdateThread.h"

namespace ZORV {

namespace {
constexpr int slotsAtStart = 32;
constexpr int suspiciousWait = 5000; // milliseconds
std::uint16_t lastSerial = 0;
} // namespace

Mutex BankRegistry::mutex;
FixedList<std::unique_ptr<BankImpl>> BankRegistry::banks;

void BankRegistry::initialize()
{
	const Lock lock(mutex);
	banks.initialize(slotsAtStart);
}

void BankRegistry::release()
{
	const Lock lock(mutex);
	banks = {};
}

BankID BankRegistry::add(std::unique_ptr<BankImpl> bank, const INIT_PARAM& param)
{
	if (!bank) {
		SD_WARNING("Create Bank failed!! heap memory insufficient");
		return 0;
	}
	bank->Initialize(param); // opens a file: not under the mutex
	// Taken before the move: the bank itself stays where it is on the heap, only its owner
	// changes.
	BankImpl& added = *bank;
	const Lock lock(mutex);
	const int index = banks.append(std::move(bank));
	if (index < 0) {
		SD_WARNING("bank list append failed");
		return 0;
	}
	// The list has already taken the bank, so it must be removed again, which destroys it.
	if (index >= mostSlots) {
		SD_WARNING("bank list full!!");
		banks.remove(index);
		return 0;
	}
	return added.id = makeId(index, lastSerial);
}

int BankRegistry::remove(BankID id, bool wait)
{
	const std::int64_t start = Timer::GetTime();
	for (;;) {
		{
			// Held for one round only, so that others can use the registry while this thread
			// sleeps. The bank is looked up anew each time, since another caller may have removed
			// it meanwhile.
			const Lock lock(mutex);
			BankImpl* bank = find(id);
			if (!bank)
				return 0;
			bank->isBeingRemoved = true;
			bank->Update();
			if (bank->CanRelease()) {
				banks.remove(getSlotIndex(id));
				return 0;
			}
			if (!wait)
				return -1;
			bank->StopBelongSounds(0);
			// After 5 seconds every round logs the sounds that remain, but the wait goes on.
			if (Timer::GetTime() - start > suspiciousWait)
				bank->PrintDebugInfo();
		}
		UpdateThread::wake();
		Thread::Sleep(1);
	}
}

int BankRegistry::getCount()
{
	const Lock lock(mutex);
	return banks.getCount();
}

void BankRegistry::update()
{
	const Lock lock(mutex);
	banks.forEach([](std::unique_ptr<BankImpl>& bank) { bank->Update(); });
}

BankID BankRegistry::findOwner(SoundHandle sound)
{
	const Lock lock(mutex);
	for (int index = banks.getFirst(); index != banks.none; index = banks.getNext(index)) {
		const BankImpl& bank = **banks.find(index);
		if (sound != 0 && bank.GetIsBelongSound(sound))
			return bank.id;
	}
	return 0;
}

BankImpl* BankRegistry::find(BankID id)
{
	const auto* slot = banks.find(getSlotIndex(id));
	return slot && (*slot)->id == id ? slot->get() : nullptr;
}

} // namespace ZORV

// The terms of use are shown like the credits.
#pragma once

#include "Classes/WithFooterScene/Etc/CreditTextViewWindow.h"

using UserAgreementTextViewWindow = CreditTextViewWindow;

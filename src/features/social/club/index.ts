import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { menuItem } from '../../../lobby/api.ts';
import { ClubBalanceOutlet, ClubOutlet } from '../../../lobby/top-bar/api.ts';
import { LottoClubOutlet } from '../../../offers/lotto-bonus/api.ts';
import { PiggyClubOutlet } from '../../../offers/piggy-bank/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { StoreBenefitInfo, StoreBenefits } from '../../../store/shop/api.ts';
import { Club } from './api.ts';
import { openArena } from './arena.ts';
import { club, isInClub, percentOf, statusResponse } from './club.ts';
import { clubInfoPages, openInfoPages } from './help.ts';
import { lottoBenefit, purchasePoints } from './pages/notes.ts';
import { openGlimClubArena } from './pages/popup.ts';
import { clubBalance, clubInTopBar, followMembership, greetMember } from './pages/top-bar.ts';
import { tabHints } from './tab-hints.ts';
import { clubV2Tab, tabMark } from './tab.ts';
import { showBenefit } from './touch-point.ts';

const purchaseBenefit = answer(StoreBenefits, {
  async club(host) {
    const info = await host.ask(club);
    return { inClub: isInClub(info), multiplier: 1 + percentOf(info, 'PURCHASE') / 100 };
  },
});

export default feature({
  always: [
    clubInfoPages,
    answer(Club, { status: async (host) => statusResponse(await host.ask(club)), openInfoPages, showBenefit }),
    clubV2Tab,
    tabMark,
    tabHints,
    purchaseBenefit,
    answer(StoreBenefitInfo, { GLIM_CLUB: (host) => openGlimClubArena(host, { currentPage: 'BENEFITS' }) }),
    followMembership,
    fill(ClubOutlet, clubInTopBar),
    fill(ClubBalanceOutlet, clubBalance),
    fill(PiggyClubOutlet, purchasePoints),
    fill(LottoClubOutlet, lottoBenefit),
    (host) =>
      menuItem(host, {
        id: 'club',
        icon: 'crown',
        caption: 'lobby_club',
        open: (me) => openGlimClubArena(me, { currentPage: 'BENEFITS' }),
      }),
    (host) => host.on(Club.openArena, () => openArena(host)),
  ],
  lobby: [greetMember],
});

import { showJackpots } from '../../../../lobby/tiles/api.ts';
import { clock } from '../../../../runtime/clock.ts';
import type { Host } from '../../../../runtime/host.ts';
import type { Player } from '../../../../stand-in/player.ts';
import { stories } from '../../../../stand-in/story.ts';
import { days } from '../../../../stand-in/time.ts';
import { clubMissionsOf, clubOf } from '../stand-in.ts';
import type { GlimClubArenaPage } from './arena-page.ts';
import { TutorialsShown } from './mascot.ts';
import { AdditionalPassPopup } from './pass-popup.ts';
import { openGlimClubArena } from './popup.ts';

const member = (player: Player) => void Object.assign(clubOf(player), { level: 2, points: 900, endsAt: clock.now() + days(23) });
const opensAt = (currentPage: GlimClubArenaPage) => (host: Host) => {
  Object.assign(host.get(TutorialsShown), {
    glimClubWelcomeTutorialWasShown: true,
    glimClubArenaBenefitsTutorialWasShown: true,
    glimClubArenaLearnHowTutorialWasShown: true,
  });
  return openGlimClubArena(host, { currentPage });
};

export default stories(
  { isAlone: true, sees: 'pageHolder' },
  {
    benefits: {
      given: member,
      opens(host) {
        showJackpots(host, { label: 'CashLink', amountOf: (machine) => (machine % 2 ? 12_482_930_117 : 86_400_250) });
        return opensAt('BENEFITS')(host);
      },
      sees: 'prizePoolTxt',
    },
    missions: {
      given: (player) => clubMissionsOf(player).all.forEach((one, i) => (one.progress = Math.floor(one.target * (i ? 0.4 : 1)))),
      opens: opensAt('LEARN_HOW'),
    },
    rules: { opens: opensAt('RULES') },
    mascot: { given: member, opens: (host) => openGlimClubArena(host, { currentPage: 'BENEFITS' }), sees: 'speech' },
    secondPass: { opens: (host) => host.show(AdditionalPassPopup, AdditionalPassPopup.example!), sees: 'showMeTheClubBtn' },
  },
);

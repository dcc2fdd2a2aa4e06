import { feature } from '../../../framework/feature.ts';
import { aboveBetFeature } from '../../../machine/above-bet-panel/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { HallOfFame } from './api.ts';
import { openArena } from './arena.ts';
import { betHint } from './bet-hint.ts';
import { followMachineChallenges, hearMedals } from './machine-challenges.ts';
import { hallOfFameNotifications } from './notices.ts';
import { SmashAheadPopup } from './popups.ts';
import { followHallOfFame } from './service.ts';
import { smashAheadWidget } from './smash-ahead-widget.ts';
import { hallOfFameTab } from './tab.ts';
import { hallOfFameTutorials } from './tutorials.ts';
import { medalWidget } from './widget.ts';

export default feature({
  always: [
    hallOfFameTutorials,
    hallOfFameNotifications,
    hearMedals,
    hallOfFameTab,
    followHallOfFame,
    smashAheadWidget,
    (host) => host.on(HallOfFame.openArena, ({ tab }) => openArena(host, tab)),
    answer(HallOfFame, { offerSmashAhead: async (host, offer) => (await host.show(SmashAheadPopup, offer)) === 'PROCEED' }),
    aboveBetFeature({ featureName: 'HallOfFame', content: betHint }),
  ],
  game: [medalWidget, followMachineChallenges],
});

import { bannerCarousel } from '../../../lobby/banners/api.ts';
import { hallItems, scrollGamesTable } from '../../../lobby/hall/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { showBanner } from './banner.ts';
import { openLeague } from './leader-board.ts';
import { NoRewardsPopup, ThresholdPopup, WelcomePopup } from './popups.ts';
import { league, scorePoints, spinnerOf } from './stand-in.ts';

const plays = (points: number) => (player: Player) => {
  switchFor(player, { spinnersLeague: true });
  spinnerOf(player).joined = true;
  league.add(player, points);
};
const open = (host: Host) => openLeague(host);

/** Alone in a frame of the hall: in the first one, others would take turns with it. */
async function openBanner(host: Host): Promise<void> {
  const id = 'league';
  const posters = [{ id, show: showBanner, isTimerEnabled: false }];
  host.get(hallItems).put(host, { id, kind: 'Banners', isLeading: true, show: (me, into) => bannerCarousel(me, into, 'Lobby', posters) });
  scrollGamesTable(host, { itemId: id, isImmediate: true });
  await host.wait(new Promise(() => {}));
}

export default stories(
  {},
  {
    banner: { isAlone: true, given: plays(900), opens: openBanner, sees: 'rankTxt', isInRoom: true },
    welcome: { isAlone: true, opens: (host) => host.show(WelcomePopup), sees: 'okBtn' },
    board: { isAlone: true, given: plays(900), opens: open, sees: 'place_1' },
    onPodium: { isAlone: true, given: plays(9000), opens: open, sees: 'place_1' },
    threshold: { isAlone: true, opens: (host) => host.show(ThresholdPopup, { scoreThreshold: 20 }), sees: 'words' },
    noRewards: { isAlone: true, opens: (host) => host.show(NoRewardsPopup, { rank: 34 }), sees: 'rankTxt' },
    widget: {
      machine: 1,
      given: plays(60),
      happens: (player) => range(3).forEach(() => scorePoints(player, 40, 'BIG_WIN')),
      sees: 'leagueBtn',
    },
  },
);

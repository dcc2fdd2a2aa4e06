import { resetTutorial, skipTutorial } from '../../../framework/tutorial/progress.ts';
import { IGameSession } from '../../../net/session.ts';
import type { Host } from '../../../runtime/host.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { Scapes } from './api.ts';
import { scapesOf } from './stand-in.ts';
import { scapesState } from './state.ts';
import { openUpgrade } from './upgrade.ts';

const tutorialOf = (host: Host) => `scapes_${host.get(IGameSession).userId}_firstPiece`;
async function opens(host: Host): Promise<void> {
  await skipTutorial(host, tutorialOf(host), 'Local');
  await host.get(scapesState).refresh();
  await host.ask(Scapes.openArena, { openSource: 'STORY' });
}
const at =
  (room: number, mission: number, keys = 60) =>
  (player: Player) => {
    const finer = (missionIndex: number, level: number) => ({ missionIndex, level, multiplier: 1.2 });
    Object.assign(scapesOf(player), {
      room,
      mission,
      upgrades: [0, 1, 2].map((one) =>
        one < room ? [finer(0, 3), finer(1, 2), finer(2, 3), finer(4, 2)] : one === room && mission > 2 ? [finer(0, 3), finer(2, 2)] : [],
      ),
    });
    grant(player, [item(SkuId.SCAPES_TOKENS, keys)]);
  };

export default stories(
  { opens, isAlone: true, sees: 'roomProgressTxt', closes: ['closeBtn'] },
  {
    'empty parlour': { given: at(0, 0), sees: 'bubbleBtn' },
    'half a parlour': { given: at(0, 3), sees: 'bubbleBtn' },
    'furnished parlour': { given: at(0, 5), sees: 'finishBtn' },
    bedroom: { given: at(1, 4), sees: 'bubbleBtn' },
    terrace: { given: at(2, 5), sees: 'finishBtn' },
    'a new piece': { given: at(0, 2), taps: ['bubbleBtn'], sees: 'upgradeBtn' },
    'made finer': {
      given: at(0, 3),
      async opens(host) {
        await host.get(scapesState).refresh();
        await openUpgrade(host, 0, 1);
      },
      sees: 'multiplierTxt',
    },
    keys: {
      given: at(0, 2, 0),
      opens: (host) => host.ask(Scapes.showOffer, { transactionSourceType: 'NONE', showImmediately: true }),
      sees: 'keysTxt',
    },
    'grand prize': {
      given(player) {
        at(3, 0)(player);
        holdBonus(player, 'SCAPES', [item(SkuId.COINS, 5_000_000)], { rewardType: 'Quest' });
      },
      taps: ['questBtn'],
      sees: 'openBoxBtn',
      closes: ['closeBtn', 'closeBtn'],
    },
    'the first visit': {
      given: at(0, 0),
      async opens(host) {
        resetTutorial(host, tutorialOf(host));
        await host.ask(Scapes.openArena, { openSource: 'STORY' });
      },
      sees: 'enterBtn',
      closes: [],
    },
    explained: {
      given: at(0, 0),
      async opens(host) {
        resetTutorial(host, tutorialOf(host));
        await host.ask(Scapes.openArena, { openSource: 'STORY' });
      },
      taps: ['enterBtn'],
      sees: 'roomProgressTxt',
      closes: ['back', 'closeBtn'],
    },
  },
);

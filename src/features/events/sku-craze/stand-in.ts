import { rewardGame } from '../../../bonus/stand-in.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { spinWorth, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { SkuCrazeServer, SkuCrazeSpin } from './server.ts';

/** Machines of five reels with three rows. The first is open to whoever has the feature. */
const machines = new Set([395, 361, 573]);
const [bearers, rows, lowBet, share, needed] = [[2, 3, 4], 3, 1000, 0.25, 3];
const chance = new Random();

/** Each letter brings the next present nearer, until one has come. */
const luckOf = keeps('skuCraze luck', () => ({ progress: 0 }));
const perLetter = 4;

const prizeFor = (bet: number) =>
  chance.weighted([
    [item(SkuId.COINS, 3 * bet), 5],
    [item(SkuId.GEMS, 5), 3],
    [rewardGame(chance, bet / 2), 2],
  ]);

hears(Spun, (player, { machine, kind, bet, icons = [] }) => {
  if (kind !== 'spin' || bet < lowBet || !machines.has(machine) || !isOn(player, 'skuCraze')) return;
  const luck = luckOf(player);
  // Presents are worth the usual bet, so small ones find them more rarely.
  const likely = share * Math.min(1, spinWorth(player, bet)) * (1 + luck.progress / 200);
  const found = icons.flatMap((icon, i) =>
    bearers.includes(icon) && chance.chance(likely) ? `P_${Math.floor(i / rows)}_${i % rows}` : [],
  );
  const isWon = found.length >= needed;
  luck.progress = isWon ? 0 : Math.min(100, luck.progress + perLetter * found.length);
  const guid = newId();
  tell(player, SkuCrazeSpin, {
    gameId: machine,
    spin: { WithReward: isWon, Guid: guid, ClientGuid: guid, Positions: found },
    rewards: isWon ? grant(player, [prizeFor(usualBet(player))]) : [],
    probabilityProgress: luck.progress,
  });
});

operators({
  assets: {
    sku_craze_letters: [
      { name: 'icon_watermark', kind: 'IMAGE', data: 'SkuCraze/letter' },
      { name: 'info_tooltip_screen', kind: 'IMAGE', data: 'SkuCraze/rules' },
      { name: 'welcome_screen_background', kind: 'IMAGE', data: 'SkuCraze/sky' },
      { name: 'welcome_screen_text', kind: 'TEXT', data: 'skuCraze_welcome' },
    ],
  },
});

export const skuCrazeStandIn = standIn(SkuCrazeServer, {
  configuration: (player, { machineId }) =>
    machines.has(machineId) && isOn(player, 'skuCraze')
      ? {
          configuration: {
            AssetsId: 'sku_craze_letters',
            LowBet: lowBet,
            HighBet: 0,
            Stacked: false,
            FakeReelsProbabilities: bearers.map((IconId) => ({ IconId, Probability: share })),
          },
          probabilityProgress: luckOf(player).progress,
          watermarks: [{ type: 'ByIconId', iconIds: bearers, excludedIconIds: [], location: 'TopRight', width: 56, height: 56 }],
        }
      : { watermarks: [] },
});

/** The server's side: the seasons, and hero coins for bets that are raised for them. */

import { names } from '../../../bonus/chips/stand-in.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { economy, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { offersAntebets, wasAntebetOn } from '../../../store/bets/stand-in.ts';
import { vevuSetNames } from '../../albums/vevu/stand-in.ts';
import { heroesMachines } from '../../in-machine/in-game-store/stand-in.ts';
import { GlimHeroesServer } from './server.ts';

const flag = 'glimHeroes';
const chance = new Random();

/** The ante-bet by which the machines know the season. */
const antebet = 'glim_heroes';
offersAntebets((player, machine): Record<string, { featureName: string; factor: number }> =>
  isOn(player, flag) && heroesMachines.includes(machine) ? { [antebet]: { featureName: 'GlimHeroes', factor: 0.25 } } : {},
);

const betsFor = (player: Player) => economy.bets.filter(({ level }) => level <= player.level).map(({ bet }) => bet * 1.25);
/** Between the lowest and the highest bet that the player may choose. Cards pay by the usual bet, so the least one finds hardly any. */
const chanceOfCoins = { lowest: 0.005, highest: 0.75 };
const coinsFound = [10, 20, 30, 50];
function chancesFor(player: Player) {
  const bets = betsFor(player);
  return {
    probabilityDataPoints: [
      { totalBet: bets[0]!, probability: chanceOfCoins.lowest },
      { totalBet: bets.at(-1)!, probability: chanceOfCoins.highest },
    ],
    frMultiplier: 1,
  };
}

hears(Spun, (player, { machine, kind, bet }) => {
  if (kind !== 'spin' || !isOn(player, flag) || !heroesMachines.includes(machine) || !wasAntebetOn(player, machine, antebet)) return;
  const bets = betsFor(player);
  const position = shareOf(bet - bets[0]!, bets.at(-1)! - bets[0]!);
  if (!chance.chance(chanceOfCoins.lowest + (chanceOfCoins.highest - chanceOfCoins.lowest) * position)) return;
  grant(player, [item(SkuId.GLIM_VEVU_COINS, chance.pick(coinsFound)!)]);
});

operators({
  on: ['vevuDisableAntebetOnSeasonStart'],
  settings: {
    GLIM_HEROES: (player) => ({
      vevuCollectionSets: vevuSetNames,
      probabilities: { ...chancesFor(player), medianBet: usualBet(player) },
      amountOfSpinsToFirstActivation: 8,
      antebetCooldownSpins: 60,
      antebetMaxShowCount: 3,
      glimheroes: { enoughTokensValue: 130, maxMissingItemsToCompleteSet: 2 },
      machineLaunch: { machineId: heroesMachines[1]!, launchSource: 0, launchSourceAdditionalId: 'glim_heroes' },
    }),
  },
});

/** Full pages of the book pay in it. */
names('AVERAGE_HEROES_BET', usualBet);

export const heroesStandIn = standIn(GlimHeroesServer, {
  switchGame(player, { machineId }) {
    if (!isOn(player, flag)) return {};
    const { id, endsAt } = seasonAt(timingOf(flag)(player));
    return {
      lobbyNotification: {
        featureSubType: 'GlimHeroes',
        seasonId: `heroes-${id}`,
        endTimestamp: endsAt,
        machines: heroesMachines.map((machine) => ({ machineId: machine, endTimestamp: endsAt })),
      },
      ...(machineId !== undefined &&
        heroesMachines.includes(machineId) && {
          startGameMessage: {
            featureSubType: 'GlimHeroes',
            ...chancesFor(player),
          },
        }),
    };
  },
  // Coins, pets and heroes stay with the player, so there is nothing to settle.
  seasonFinished: () => undefined,
});

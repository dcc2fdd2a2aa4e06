import { gameRoute } from '../../machine/answer.ts';
import { meterOfBet } from '../../machine/kit/meter.stand-in.ts';
import type { Prize } from '../../machine/machine.ts';
import { kept, keptForBet } from '../../machine/stand-in/kept.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import { type ServerSpin, totalBetOf } from '../../machine/stand-in/server-spin.ts';
import { rangeWithout } from '../../runtime/numbers.ts';
import { name, prizes } from './kites.ts';
import { firstProgressive, ribbons, tiers } from './ribbons.ts';
import { breeze } from './wind.ts';

const tails = keptForBet('ribbons', () => ({ tied: ribbons.map(() => 0), complete: ribbons.map(() => false) }));

const route = gameRoute(name);
/** The prizes by the places of their kites, and the places that the player has picked. */
const sky = kept(name, () => ({ hidden: [] as readonly number[], picked: [] as number[] }));

const amountOf = (prize: Prize, { state }: ServerSpin) => {
  if ('bets' in prize) return { winType: 'COINS', value: prize.bets * state.bet };
  if ('freeSpins' in prize) return { winType: 'FREE_SPINS', value: prize.freeSpins };
  return { winType: 'PERSONAL_JACKPOT_WON', value: tiers.minor * state.bet };
};

/** What the client may know of the kites: `fresh` is the one that it has just picked. */
function tellKites(spin: ServerSpin, isOver: boolean, fresh?: number): void {
  const { hidden, picked } = sky(spin);
  const itemAt = (place: number) => ({ prizeWins: [amountOf(prizes[hidden[place]!]!, spin)] });
  Object.assign(spin.own, {
    userSelection: fresh ?? -1,
    userChoices: [...picked],
    bonusLevel: picked.length,
    multiplayer: 1,
    totalbet: totalBetOf(spin.state),
    bonusItemInfo: {
      restoringItems: fresh === undefined ? picked.map(itemAt) : [],
      pickedItems: fresh === undefined ? [] : [itemAt(fresh)],
      dimmedItems: isOver ? rangeWithout(prizes.length, picked).map(itemAt) : [],
    },
  });
}

export const serverRules: ServerRules = {
  features: {
    wind: {
      deals: {
        strongWind: (spin) => {
          meterOfBet('wind')(spin).level = 29;
          spin.put(breeze, 1);
        },
      },
    },
    kites: {
      tell: (spin) => {
        if (spin.state.bonus === route && spin.route !== route) tellKites(spin, false);
      },
      routes: {
        [route]: (spin) => {
          const mine = sky(spin);
          if (!mine.hidden.length) mine.hidden = spin.random.shuffle([...prizes.keys()]);
          const place = spin.pickOf(rangeWithout(prizes.length, mine.picked));
          mine.picked.push(place);
          const found = mine.picked.map((each) => prizes[mine.hidden[each]!]!);
          const isOver = !('bets' in found.at(-1)!);
          tellKites(spin, isOver, place);
          if (!isOver) return void (spin.state.bonus = route);
          for (const prize of found) spin.give(prize);
          Object.assign(mine, { hidden: [], picked: [] });
        },
      },
    },
    ribbons: {
      icons: Object.fromEntries(ribbons.map(({ icon }, i) => [icon, 0.008 - 0.0025 * i])),
      always: (spin) => {
        const { tied, complete } = tails(spin);
        complete.fill(false);
        ribbons.forEach(({ icon, needs, tier }, i) => {
          const found = spin.kind === 'spin' ? spin.find(icon).length : 0;
          if (!found) return;
          tied[i]! += found;
          spin.trigger('ICON', 'CHANGED_PROGRESS', [{ delta: found }], { targetId: i, targetType: 'COLLECTIBLE' });
          if (tied[i]! < needs) return;
          tied[i]! -= needs;
          complete[i] = true;
          spin.give({ jackpot: tier });
        });
      },
      tell: (spin) => {
        const { tied, complete } = tails(spin);
        ribbons.forEach(({ needs }, i) => {
          spin.states.push({ featureType: 'COLLECTION_FEATURE', featureId: i, values: { COMPLETE: complete[i] } });
          spin.progressive(firstProgressive + i, { PROGRESS: tied[i]!, PROGRESS_SIZE: needs });
        });
        tails.tell(spin, (mine) => ({ levels: Object.fromEntries(mine.tied.map((count, i) => [firstProgressive + i, count])) }));
      },
      deals: Object.fromEntries(
        ribbons.map(({ icon, needs, tier }, i): [string, Deal] => [
          `${tier}Ribbons`,
          (spin) => {
            tails(spin).tied[i] = needs - 1;
            spin.put(icon, 1);
          },
        ]),
      ),
    },
  },
};

import { holdBonusGame, makeWild, playOut, typeIn } from '../../bonus/games.stand-in.ts';
import { sum } from '../../runtime/numbers.ts';
import { current } from '../../stand-in/current-transaction.ts';
import { keyOf } from '../answer.ts';
import { type Machine } from '../machine.ts';
import { shareFor } from '../stand-in/reels.ts';
import type { Deal, Rules } from '../stand-in/rules.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import { columnsIn, type During } from './detectors.ts';
import type { ExternalGameTrigger, Options as BonusOptions } from './external-bonus.ts';
import type { Settings as IconSettings } from './free-spin-icons.ts';
import type { Settings as IconRange } from './icon-range.ts';
import type { Options as MirrorOptions } from './mirrored-reels.ts';
import { type Hidden, type Options as MysteryOptions, weightsFor } from './mystery-icons.ts';
import type { Options as StackOptions } from './super-stacks.ts';
import { isOn, isPlain, orFreeSpins } from './wilds.stand-in.ts';

/** Plays now and then by itself, and surely when it is asked for; never into another outcome that was asked for. */
function nowAndThen(name: string, options: During, chanceIn: (spin: ServerSpin) => number, play: Deal): Rules {
  const deal = orFreeSpins(options);
  const isDue = (spin: ServerSpin) => spin.deal === deal || (!(spin.deal && spin.kind === 'spin') && spin.random.chance(chanceIn(spin)));
  return { always: (spin) => isOn(options, spin) && isDue(spin) && play(spin), deals: { [name]: deal } };
}

function mystery(name: string, options: MysteryOptions, show: (spin: ServerSpin, cell: string, behind: number) => void): Rules {
  const { chance, shares = [] } = options;
  const chanceIn = ({ kind }: ServerSpin) => chance ?? (kind === 'freeSpin' ? 1 : 0.2);
  const { always, deals } = nowAndThen(name, options, chanceIn, (spin) => {
    const { random, rulebook, kind, state } = spin;
    const weights = weightsFor(options, kind === 'freeSpin', state.freeSpins.mode);
    const behind = weights.length ? random.weighted(weights) : random.pick(rulebook.paying)!;
    const plain = spin.cells.filter((cell) => isPlain(spin, cell));
    const count = Math.round(spin.cells.length * ((shares[state.freeSpins.mode] ?? 0.12) + 0.25 * random.nextDouble()));
    for (const cell of random.sample(plain, Math.min(count, plain.length))) show(spin, cell, behind);
  });
  // The icon is on the strips only so that players see it run past.
  const tidy: Deal = (spin) => spin.find(options.icon).forEach((cell) => spin.setLowest(cell));
  return {
    ...(options.during?.includes('spin') !== false && { icons: { [options.icon]: 0.005 } }),
    always: (spin) => [tidy, always!].forEach((rule) => rule(spin)),
    deals: deals!,
  };
}

export const mysteryIcons = (options: MysteryOptions & { scene: string }): Rules =>
  mystery('mysteryIcons', options, (spin, cell, behind) => {
    spin.set(cell, options.icon);
    spin.change(cell, behind, 'mysteryIcon');
  });

export const mysteryStacks = (options: MysteryOptions): Rules =>
  mystery('mysteryStacks', options, (spin, cell, behind) => spin.set(cell, behind));

export const closedIcons = ({ hidden }: { hidden: Hidden }): Rules => {
  const icons = Object.keys(hidden).map(Number);
  return {
    icons: Object.fromEntries(icons.map((icon) => [icon, 0.025])),
    always: (spin) => {
      for (const icon of icons) {
        const into = spin.random.pick(hidden[icon]!)!;
        for (const cell of spin.find(icon)) spin.change(cell, into, 'mysteryIcon');
      }
    },
    deals: { closedIcons: ({ grid }) => grid.forEach((reel, i) => reel.fill(icons[i % icons.length]!, 1, 3)) },
  };
};

/** Stacks begin on the first reel, and the next one shows their icon too, so they always win. */
export function superStacks(options: StackOptions & Required<Pick<StackOptions, 'scene'>>): Rules {
  const { icons, multipliers = [1] } = options;
  const stack: Deal = (spin) => {
    const { random, grid } = spin;
    const width = spin.deal ? 2 : 1 + random.next(2);
    const columns = columnsIn(spin).map((column) => column.map(keyOf));
    const positions = columns.slice(0, width).flat();
    const touching = columns.slice(width, 3).map((column) => column[grid[0]!.length >> 1] ?? column[0]!);
    if (![...positions, ...touching].every((cell) => isPlain(spin, cell))) return;
    const leadIconId = random.pick(icons)!;
    for (const cell of [...positions, ...touching]) spin.set(cell, leadIconId);
    spin.own['superStacks'] = { leadIconId, multiplier: random.pick(multipliers)!, positions };
  };
  return {
    ...nowAndThen('superStack', options, () => 0.03, stack),
    afterWins: (spin) => {
      const told = spin.own['superStacks'] as { leadIconId: number; multiplier: number } | undefined;
      if (told) spin.multiplyLines(({ iconId }) => (iconId === told.leadIconId ? told.multiplier : 1));
    },
  };
}

/** What sets a feature off is not doubled, so list it before all other features. */
export function mirroredReels(options: MirrorOptions & Required<Pick<MirrorOptions, 'scene' | 'counts'>>): Rules {
  const counts = Object.entries(options.counts).map(([count, weight]) => [Number(count), weight] as const);
  return nowAndThen(
    'mirroredReels',
    options,
    () => 1,
    ({ random, grid, rulebook: { paying, wild }, deal }) => {
      const count = Math.min(random.weighted(deal ? counts.filter(([count]) => count > 1) : counts), grid.length);
      const first = random.next(grid.length - count + 1);
      const icons = grid[first]!.map((icon) => (icon === wild || paying.includes(icon) ? icon : random.pick(paying)!));
      for (let reel = first; reel < first + count; reel++) grid[reel] = [...icons];
    },
  );
}

export const precog = (_: { scene: string }): Rules => ({
  deals: { precog: ({ grid, rulebook }) => grid.forEach((lines) => lines.fill(rulebook.paying[0]!)) },
});

/** The reels change their height by `minRows` alone. */
export const waysCounter = (_: {}): Rules => ({});

export const freeSpinIcons = ({ values, needs }: IconSettings, machine: Machine): Rules => {
  const icons = Object.keys(values).map(Number);
  const share = needs ? shareFor(needs, machine) / icons.length : 0.005;
  const mean = sum(icons.map((icon) => values[icon]!)) / icons.length;
  const inSeries = needs ? 0.4 / mean : 1; // or a series that they have started would never end
  return {
    icons: Object.fromEntries(icons.map((icon) => [icon, share])),
    always: (spin) => {
      const isFree = spin.kind === 'freeSpin';
      const found = spin.find(...icons);
      const starts = spin.kind === 'spin' && needs !== undefined && found.length >= needs;
      if (starts) spin.mark('FreeSpinTrigger', found);
      for (const cell of found)
        if (starts || (isFree && (spin.deal || spin.random.chance(inSeries)))) spin.winFreeSpins(values[spin.iconAt(cell)]!);
        else if (isFree || !needs) spin.setLowest(cell);
    },
    deals: {
      freeSpinIcons: needs
        ? ({ grid }) => [...icons, ...icons, ...icons].slice(0, needs).forEach((icon, reel) => (grid[reel]![1] = icon))
        : orFreeSpins({ during: ['freeSpin'] }, ({ grid }) => void (grid.at(-1)![0] = icons[0]!)),
    },
  };
};

/** Once all is counted, the icons get the numbers under which players are told of them. */
export const iconRange = ({ fields, icons }: IconRange): Rules => {
  const told = new Map(Object.entries(icons).map(([number, icon]) => [icon, Number(number)]));
  return {
    tell: (spin) => {
      for (const field of fields) spin.fields[field] = spin.fields[field]!.map((lines) => lines.map((icon) => told.get(icon) ?? icon));
    },
  };
};

/** The bonus service keeps the game until it is played. Tuning has no player to play it, so there it pays at once. */
/** This spin wins a game of the bonus service. Tuning has no player who could play it, so there it pays at once. */
export function winExternalGame(spin: ServerSpin, type: string, { trigger = 'EXTERNAL_GAME', bet = spin.state.bet }: GameWon = {}): void {
  const { edition, player, state } = spin;
  const gameType = typeIn(edition, type);
  spin.trigger(trigger, trigger, [{ gameType }]);
  if (current.transaction) return void holdBonusGame(player, { type: gameType, machine: edition, bet });
  const rules = spin.rulebook.bonusGames.find(({ types }) => types.includes(type));
  const { bets = 0, freeSpins = 0, mode, wildIcon } = rules ? playOut(rules, spin.random) : {};
  spin.pay((bets * bet) / state.bet);
  if (wildIcon !== undefined) makeWild(state, wildIcon);
  if (freeSpins) spin.winFreeSpins(freeSpins, mode);
}
interface GameWon {
  readonly trigger?: ExternalGameTrigger | undefined;
  /** For which it is played, if not for that of the spin. */
  readonly bet?: number;
}

export const externalBonus = ({ type, icon, trigger }: BonusOptions & { readonly type: string }, machine: Machine): Rules => {
  const win: Deal = (spin) => winExternalGame(spin, type, { trigger });
  if (icon === undefined) return { deals: { bonusGame: win } };
  return {
    icons: { [icon]: shareFor(3, machine) },
    always: (spin) => {
      const gathered = spin.gathered(icon, 3);
      if (!gathered.length) return;
      spin.mark('ExternalGameTrigger', gathered);
      win(spin);
    },
    deals: { bonusGame: (spin) => spin.put(icon, 3) },
  };
};

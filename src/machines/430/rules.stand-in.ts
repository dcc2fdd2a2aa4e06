import { kept } from '../../machine/stand-in/kept.ts';
import { weekendPromotion } from '../../machine/stand-in/promotion.ts';
import type { Deal, ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { spinsByMode } from './fan-choice.ts';
import { chime, flipsByState, flipsIn } from './flips.ts';

const wind = kept('wind', () => ({ force: 0 }));
const strongest = Object.keys(flipsByState).length;

/** Wins are counted on the backs, and players are sent the fronts. */
const fronts = new WeakMap<ServerSpin, readonly (readonly [cell: string, icon: number])[]>();

function turnOver(spin: ServerSpin): void {
  if (!spin.turnsReels) return;
  const { force } = Object.assign(wind(spin), { force: Math.min(spin.find(chime).length, strongest) });
  const flips = flipsIn(spin.kind === 'freeSpin' ? spin.state.freeSpins.mode : force - 1);
  const turned = spin.find(...Object.keys(flips).map(Number)).map((cell) => [cell, spin.iconAt(cell)] as const);
  for (const [cell, icon] of turned) spin.set(cell, flips[icon]!);
  fronts.set(spin, turned);
  tellWind(spin);
}

/** Without it nobody could read the wins of a spin, so it goes with each that turns the reels, and else with the next answer. */
function tellWind(spin: ServerSpin): void {
  if (!spin.states.length) spin.progressive(0, { PROGRESS: wind(spin).force, PROGRESS_SIZE: strongest });
}

const choose: Deal = (spin) => {
  const mode = spin.choice in spinsByMode ? spin.choice : 0;
  spin.winFreeSpins(spinsByMode[mode]!, mode);
};

export const serverRules: ServerRules = {
  features: {
    flips: {
      icons: { [chime]: 0.02 },
      always: turnOver,
      afterWins: (spin) => {
        for (const [cell, icon] of fronts.get(spin) ?? []) spin.set(cell, icon);
      },
      tell: tellWind,
      deals: { wind: ({ grid }) => [0, 2, 4].forEach((reel) => (grid[reel]![1] = chime)) },
    },
    fanChoice: {
      tell: (spin) => {
        if (!spin.state.bonus) return;
        spin.own['choiceTypeFreeSpinsItems'] = spinsByMode.map((_, id) => ({ id }));
        spin.own['choices'] = spinsByMode.map((freeSpins) => ({ freeSpins }));
      },
      routes: { 'miniGame/fanChoice': choose },
    },
    gameCraze: weekendPromotion(),
  },
};

import { keptForBet, kept } from '../../machine/stand-in/kept.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import type { ServerSpin } from '../../machine/stand-in/server-spin.ts';
import { gates, streamersAGate } from './progress-map.ts';

const chance = 0.03; // for each symbol of a paid spin

const river = keptForBet('river', () => ({ gate: 0, streamers: 0, reached: 0 }));
const wind = kept('wind', () => ({ cells: [] as readonly string[], isSure: false }));

function swim(spin: ServerSpin): void {
  const [mine, streamers] = [river(spin), wind(spin)];
  if (mine.reached === gates.length) mine.gate = 0; // the carp has become a dragon, and another one sets out
  mine.reached = 0;
  streamers.cells = [];
  if (spin.kind !== 'spin' || spin.state.bonus) return; // one thing after the other
  const { cells, random } = spin;
  streamers.cells = cells.filter(() => random.chance(chance));
  if (streamers.isSure && !streamers.cells.length) streamers.cells = [random.pick(cells)!];
  streamers.isSure = false;
  mine.streamers += streamers.cells.length;
  if (mine.streamers < streamersAGate) return;
  mine.streamers -= streamersAGate;
  spin.give(gates[mine.gate]!);
  mine.reached = ++mine.gate;
}

export const serverRules: ServerRules = {
  opening: { mapPrizes: gates },
  features: {
    // Listed after the free spins, so that it knows what the scatters have won.
    progressMap: {
      always: swim,
      tell: (spin) => {
        spin.own['watermark'] = Object.fromEntries(wind(spin).cells.map((cell) => [cell, 1]));
        spin.own['progressMap'] = river.told(spin);
      },
      deals: Object.fromEntries(
        gates.map((_, gate) => [
          `gate_${gate}`,
          (spin: ServerSpin) => {
            Object.assign(river(spin), { gate, streamers: streamersAGate - 1, reached: 0 });
            wind(spin).isSure = true;
          },
        ]),
      ),
    },
  },
};

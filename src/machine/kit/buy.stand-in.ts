import { optionsOf } from '../machine.ts';
import { takeBought } from '../stand-in/feature-sales.ts';
import type { Rules } from '../stand-in/rules.ts';
import { beginSeries, type ServerSpin } from '../stand-in/server-spin.ts';
import { type Options, routeFor } from './buy.ts';

/** It has been paid for. A machine may sell several things by the same route. */
function hand(spin: ServerSpin): void {
  const { feature, mode } = takeBought(spin.player, spin.edition);
  const { machine } = spin.rulebook;
  const { deal } = optionsOf(machine, 'buy').find(({ name }) => name === feature)!;
  const [freeSpins] = optionsOf(machine, 'freeSpins');
  delete spin.state.bonus;
  beginSeries(spin.state);
  if (deal === 'freeSpins' && freeSpins?.chosenIn) spin.give({ bonus: freeSpins.chosenIn });
  else if (deal === 'freeSpins' && freeSpins) spin.winFreeSpins(freeSpins.count, mode);
  else spin.give({ deal });
}

export const buy = (options: Options): Rules => ({ routes: { [routeFor(options)]: hand } });

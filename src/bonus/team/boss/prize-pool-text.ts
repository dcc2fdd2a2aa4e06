import type { Host } from '../../../runtime/host.ts';
import type { Step } from '../../../runtime/steps.ts';
import { short } from '../../../runtime/words.ts';
import { Chips } from '../../chips/api.ts';
import type { TeamTable } from '../team-game.ts';
import { prizePoolKey } from './prize-pool.ts';

/** Asks for the prize pool of the machine, and shows it when the answer comes. The game goes on meanwhile. */
export const askForPrizePool =
  ({ host, actions, machineId }: TeamTable, show: (amount: number | undefined) => Step<Host>): Step<Host> =>
  () => {
    const shown = actions.waitedEvent(Chips.getStateAmount, { machineId, stateKey: prizePoolKey }, (answer) => show(answer?.amount));
    host.start((me) => me.animate(shown));
  };
/** Written into a text: `setPrizePoolValue(table, 'prize_pool_txt')`. */
export const setPrizePoolValue = (table: TeamTable, textId: string): Step<Host> =>
  askForPrizePool(table, (amount) => table.actions.text(textId, amount === undefined ? '' : short(amount)));

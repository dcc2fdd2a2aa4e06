import { SkuId } from '../../runtime/server/kinds.ts';
import { coinsForGem } from '../../stand-in/economy.ts';
import { grants, item } from '../../stand-in/inventory.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { sells } from '../../stand-in/sales.ts';
import { betsFor } from '../../store/bets/stand-in.ts';
import { type Options, routeFor } from '../kit/buy.ts';
import { type Machine, optionsOf } from '../machine.ts';

interface Feature {
  readonly route: string;
  readonly feature: string;
  readonly mode: number;
  readonly bet: number;
  /** Of a series that the player has put together. */
  readonly freeSpins?: number;
  readonly multiplier?: number;
}

interface Shop {
  readonly machine: number;
  readonly sold: readonly Options[];
}
/** So many machines before the last one still sell. */
const othersKept = 4;
/** What the machine sells at which the player sits, and those before it: another device may still be at one of them. */
const shopOf = keeps('machine shop', (): Shop & { others?: readonly Shop[] } => ({ machine: 0, sold: [] }));
/** What was paid for and not yet played, by machine, the oldest first. One that stands alone was kept by an older game server. */
const boughtBy = keeps('bought machine features', (): Record<number, Feature | readonly Feature[]> => ({}));
const waitingAt = (player: Player, machine: number): readonly Feature[] => [boughtBy(player)[machine] ?? []].flat();

export function sitDownAt(player: Player, machine: Machine, id: number): void {
  const shop = shopOf(player);
  const { others = [], ...last } = shop;
  const before = [last, ...others].filter((one) => one.machine !== id && one.sold.length > 0);
  Object.assign(shop, { machine: id, sold: optionsOf(machine, 'buy'), others: before.slice(0, othersKept) });
}

/** Where the player sits, or sat last. */
export const machineOf = (player: Player): number => shopOf(player).machine;

/** The newest, which is played as soon as it is paid for. Others have come late. */
export const boughtAt = (player: Player, machine: number): Feature | undefined => waitingAt(player, machine).at(-1);

export function takeBought(player: Player, machine: number): Feature {
  const bought = boughtAt(player, machine);
  if (!bought) throw new Error(`The player has bought nothing at machine ${machine}.`);
  boughtBy(player)[machine] = waitingAt(player, machine).slice(0, -1);
  return bought;
}

const offersOf = (player: Player, { machine, sold }: Shop) =>
  sold
    .flatMap((option) =>
      (option.modes ?? [0]).flatMap((mode) =>
        betsFor(player, machine).map(({ totalBet: bet, baseBet }) => ({
          // An ante-bet pays for something else: what is bought here wins by the base bet.
          cost: Math.max(1, Math.round((option.bets * baseBet) / coinsForGem(player))),
          currency: 'GEMS' as const,
          items: [item(SkuId.MACHINE_FEATURE, { machine, feature: option.name, mode, bet, route: routeFor(option) })],
        })),
      ),
    )
    .map((offer, i) => ({ ...offer, optionId: 1000 * machine + i }));
sells('MACHINE_FEATURE', (player) => {
  const { others = [], ...here } = shopOf(player);
  return [here, ...others].flatMap((shop) => offersOf(player, shop));
});
grants(SkuId.MACHINE_FEATURE, (player, { machine, ...feature }) => {
  const id = Number(machine);
  boughtBy(player)[id] = [...waitingAt(player, id), feature as unknown as Feature];
});

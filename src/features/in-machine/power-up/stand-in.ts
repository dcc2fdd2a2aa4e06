import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { type Item, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { BonusCollected, heldBonuses } from '../../../store/user-bonuses/stand-in.ts';
import { PowerUpServer, ProgressChanged, progressIds } from './server.ts';

operators({ on: ['bexwoldPowerUp'] });

const machine = 502;
const spins = 10;
/** The lowest total bet at which the tower can be climbed. Below it a power-up waits. */
export const climbsFrom = 2000;
export const powerUp = (): Item => item(SkuId.MACHINE_FEATURE_BONUS, { subSkuId: `10-${machine}-FREE_SPINS-${spins}`, amount: 1 });

const progressOf = keeps('powerUp', () => ({ spinsLeft: 0 }));
/** Whether the next spin of the machine has it. */
export const hasPowerUp = (player: Player): boolean => progressOf(player).spinsLeft > 0;
const begin = (player: Player): void => void (progressOf(player).spinsLeft += spins);
const isPowerUp = ({ items }: { readonly items: readonly { readonly skuData?: unknown }[] }) =>
  items.some(({ skuData }) => (skuData as { subSkuId?: string } | undefined)?.subSkuId?.startsWith(`10-${machine}-`));

/** Two or three missions, and with each a step up the tower, which is worth about a bet. */
sells('BEXWOLD_POWER_UP', [{ cost: 10, currency: 'GEMS', items: [powerUp()] }], { bought: begin });
hears(BonusCollected, (player, bonus) => isPowerUp(bonus) && begin(player));
hears(Spun, (player, spin) => {
  if (spin.machine !== machine || spin.kind !== 'spin' || spin.bet < climbsFrom) return;
  const progress = progressOf(player);
  if (!progress.spinsLeft) return;
  progress.spinsLeft--;
  const told = [
    { id: progressIds.spinsLeft, amount: progress.spinsLeft },
    { id: progressIds.spins, amount: spins },
  ];
  tell(player, ProgressChanged, { bexwoldMissionProgress: told }, { confirm: false });
});

export const powerUpStandIn = standIn(PowerUpServer, {
  state(player) {
    const { spinsLeft } = progressOf(player);
    return {
      progress: spinsLeft ? { spinsLeft, spins } : undefined,
      bonusId: heldBonuses(player, 'MACHINE_FEATURE').find(isPowerUp)?.bonusId ?? '',
    };
  },
});

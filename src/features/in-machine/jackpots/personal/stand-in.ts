import { heldBonusGames } from '../../../../bonus/games.stand-in.ts';
import { Random } from '../../../../runtime/random.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../../stand-in/events.ts';
import { item } from '../../../../stand-in/inventory.ts';
import { tell } from '../../../../stand-in/people.ts';
import { keeps, type Player } from '../../../../stand-in/player.ts';
import { standIn } from '../../../../stand-in/stand-in.ts';
import { holdBonus } from '../../../../store/user-bonuses/stand-in.ts';
import { MultipliersChanged, PersonalJackpotServer, PersonalJackpotWon } from './server.ts';

/** Machines with a vault in which every player saves for their own jackpots. */
export const vaultMachines: readonly number[] = [11, 709, 396];

/** In bets: with what each begins, what every spin adds, and how often it opens. Each gives back less than one coin of a hundred. */
const tiers = {
  MINI: { start: 5, growth: 0.002, everySpins: 800 },
  MAJOR: { start: 25, growth: 0.002, everySpins: 5000 },
  GRAND: { start: 200, growth: 0.003, everySpins: 40_000 },
} as const;
type Tier = keyof typeof tiers;
const names = Object.keys(tiers) as Tier[];

/** How much each has grown, by machine and tier. */
const grownOf = keeps('personalJackpots', (): Record<string, number> => ({}));
const keyOf = (machine: number, tier: Tier) => `${machine}/${tier}`;
const jackpotsOf = (player: Player, machine: number) =>
  names.map((id) => ({ id, multiplier: tiers[id].start + (grownOf(player)[keyOf(machine, id)] ?? 0), prizePool: 0 }));

const tellMultipliers = (player: Player, machine: number) =>
  tell(player, MultipliersChanged, { group: `machine ${machine}`, jackpots: jackpotsOf(player, machine) });

/** What it is worth leaves the vault and waits to be collected. With it comes a bonus game that the player has left. */
export function openVault(player: Player, machineId: number, id: Tier, bet: number): void {
  const { multiplier } = jackpotsOf(player, machineId).find((jackpot) => jackpot.id === id)!;
  delete grownOf(player)[keyOf(machineId, id)];
  const bonusId = holdBonus(player, 'PERSONAL_JACKPOT', [item(SkuId.COINS, Math.floor(multiplier * bet))]);
  const left = heldBonusGames(player).find(({ type }) => type.endsWith('_mfe'));
  const rewards = left ? [{ type: 'BONUS_GAME_RESTORED', value: left.gameId }] : [];
  tell(player, PersonalJackpotWon, { machineId, id, bonusId, rewards });
}

const chance = new Random();
hears(Spun, (player, { machine, kind, bet }) => {
  if (kind !== 'spin' || !vaultMachines.includes(machine)) return;
  const grown = grownOf(player);
  for (const id of names) grown[keyOf(machine, id)] = (grown[keyOf(machine, id)] ?? 0) + tiers[id].growth;
  const won = names.find((id) => chance.chance(1 / tiers[id].everySpins));
  if (won) openVault(player, machine, won, bet);
  tellMultipliers(player, machine);
});

export const personalJackpotStandIn = standIn(PersonalJackpotServer, {
  jackpots: (player, { machineId }) => ({ jackpots: vaultMachines.includes(machineId) ? jackpotsOf(player, machineId) : [] }),
});

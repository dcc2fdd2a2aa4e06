import { onlyFor } from '../../../stand-in/flags.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CoinsMigrationServer } from './server.ts';

const migrationOf = keeps('coinsMigration', () => ({ migrated: false, oldBalance: 0, newBalance: 0, extraCoins: 0, conversionRate: 0 }));
const isMigrated = (player: Player) => migrationOf(player).migrated;
onlyFor('coinsV2Migration', isMigrated);
onlyFor('coinsV2Onboarding', isMigrated);

/** Makes a player one from the time of the old coins, who has just got the new ones and a tenth on top. */
export function convertCoins(player: Player, conversionRate = 1000): void {
  const [oldBalance, extraCoins] = [player.coins * conversionRate, Math.round(player.coins / 10)];
  player.coins += extraCoins;
  Object.assign(migrationOf(player), { migrated: true, oldBalance, newBalance: player.coins, extraCoins, conversionRate });
}

export const coinsMigrationStandIn = standIn(CoinsMigrationServer, { info: migrationOf });

import { live } from '../../../runtime/live.ts';
import { flag, num, type Of } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

/** `newBalance` includes the extra coins. */
const MigrationInfo = { migrated: flag, oldBalance: num, newBalance: num, extraCoins: num, conversionRate: num };
export type MigrationInfo = Of<typeof MigrationInfo>;

export const CoinsMigrationServer = server('stage_data:coins_migration_service_path', { info: get('migration-info', {}, MigrationInfo) });
export const migrationInfo = live(CoinsMigrationServer.info);

export const isAcceptable = ({ migrated, oldBalance, newBalance, conversionRate }: MigrationInfo): boolean =>
  migrated && oldBalance > 0 && newBalance > 0 && conversionRate > 0;
export const isBoosted = ({ extraCoins }: MigrationInfo): boolean => extraCoins > 0;
export const convertedBalance = ({ newBalance, extraCoins }: MigrationInfo): number => newBalance - extraCoins;

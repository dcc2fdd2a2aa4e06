import { request, topic } from '../../../runtime/bus.ts';

/** The one-time change of every player's coins to a smaller scale. */
export const CoinsReset = topic('GB.CoinsReset', {
  /** Whether it could be loaded; nothing when the module doesn't run. */
  loadMigrationInfo: request<void, boolean | undefined>('LoadCoinsV2MigrationInfo'),
});

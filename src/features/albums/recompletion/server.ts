import { endsIn, flag, int, list, maybe, must, num, or } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

export const RecompletionServer = server('stage_data:album_recompletion_service_path', {
  /** What the player gets for their spare cards when an album begins anew. */
  offer: get(
    'albums/{albumId}/offer',
    { albumId: must(int) },
    { isAvailable: or(flag, true), iteration: maybe(int), spares: int, coins: num },
  ),
  /** The album begins anew. A repeated request finds it begun, and pays nothing more. */
  restart: post(
    'albums/{albumId}/restart',
    { albumId: must(int) },
    { iteration: int, rewards: list(Sku) },
    { hasGuid: true, timeoutMs: 20_000 },
  ),
  duplicates: get('duplicates', {}, { isAvailable: flag, endsIn: maybe(endsIn), albumId: maybe(int), coinsPerStar: num }),
  /** The player keeps one of each; more than the spare copies are refused. */
  convert: post(
    'duplicates/convert',
    { albumId: must(int), cards: list({ id: must(int), count: must(int) }) },
    { rewards: list(Sku) },
    { hasGuid: true },
  ),
});

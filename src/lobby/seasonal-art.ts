import type { PictureHolder } from '../framework/pictures.ts';
import { dynamicAsset } from '../runtime/assets/dynamic-assets.ts';
import type { Host } from '../runtime/host.ts';

/** Shows another picture where the operators have dressed the lobby for a season. */
export async function dress(host: Host, part: PictureHolder, name: 'background' | 'bar'): Promise<void> {
  const season = await host.ask(dynamicAsset('LOBBY'));
  part.picture = season?.media(name) ?? '';
}

import { Game } from '../../../engine/game/game.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';

/** What the operators have drawn and written under an id. Whatever it lacks is empty. */
export interface StoryArt {
  readonly picture: (name: string) => string;
  readonly text: (name: string) => string;
}
export async function storyArt(host: Host, assetId: string): Promise<StoryArt> {
  const { translate } = host.get(Game).content; // what the operators write may be a key
  const asset = await optionalAsset(host, assetId);
  return {
    picture: (name) => asset?.media(name) ?? '',
    text: (name) => translate(asset?.text(name) ?? ''),
  };
}

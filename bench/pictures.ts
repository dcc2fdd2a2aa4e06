import type { Game } from '../src/engine/game/game.ts';
import { Texture } from '../src/engine/render/texture.ts';

/** Shows the same picture in place of each: a game without a browser has none, and frames would cost less than players' do. */
export function showPictures({ content }: Game, width = 64, height = 64): void {
  const source = { width, height, data: new Uint8Array(0) };
  const picture = { texture: new Texture(source), at: [0, 0, width, height], size: [width, height], scale: 1 } as const;
  content.picture = () => picture;
  content.downloads.picture = async () => source;
}

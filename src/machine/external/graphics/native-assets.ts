import type { TextureSource } from '../../../engine/render/texture.ts';
import type { NativeAsset, NativeAssetsHandler } from './recording-context.ts';

/** A phone's pictures stay with its host. A machine asks for one by its address, and from then on names it by a number. */
export class NativeAssets implements NativeAssetsHandler {
  readonly #assets: NativeAsset[] = [];

  constructor(private readonly loadPicture: (address: string) => Promise<TextureSource>) {}

  async load(address: string): Promise<{ readonly assetId: number; readonly width: number; readonly height: number }> {
    const picture = (await this.loadPicture(address)) as NativeAsset;
    return { assetId: this.#assets.push(picture) - 1, width: picture.width, height: picture.height };
  }
  get(assetId: number): NativeAsset | undefined {
    return this.#assets[assetId];
  }
}

/*
 * Turns an atlas file into a map from region names to regions. `atlasOf` makes one blank page for
 * each page of the file, has the loader fill it with its picture and size, and lets all regions of
 * that page share the object. If two regions have the same name, the later one stays.
 */
import type { Assets } from '../content/assets.ts';
import type { Picture } from '../render/texture.ts';
import type { AtlasFile } from './data.ts';

export interface AtlasPage {
  name: string;
  width: number;
  height: number;
  rendererObject: Picture | undefined;
}

export interface AtlasRegion {
  readonly page: AtlasPage;
  /** Shares of the page. */
  readonly at: readonly [left: number, top: number, width: number, height: number];
}

/** Gives pages their pictures. Those belong to their packages, so there is nothing to unload. */
export class AtlasTextureLoader {
  constructor(private readonly content: Pick<Assets, 'picture'>) {}

  /**
   * Without a picture the page gets its name but keeps the size 0 and no `rendererObject`, which
   * painting takes as a reason to skip its attachments.
   */
  load(page: AtlasPage, path: string): Picture | undefined {
    const picture = this.content.picture(path);
    if (picture) Object.assign(page, { width: picture.size[0], height: picture.size[1], rendererObject: picture });
    page.name = path;
    return picture;
  }
}

/** The regions by their names. */
export type Atlas = ReadonlyMap<string, AtlasRegion>;

export const atlasOf = ({ pages }: AtlasFile, loader: AtlasTextureLoader): Atlas =>
  new Map(
    pages.flatMap(({ path, regions }) => {
      const page: AtlasPage = { name: '', width: 0, height: 0, rendererObject: undefined };
      loader.load(page, path);
      return Object.entries(regions).map(([name, at]) => [name, { page, at }] as const);
    }),
  );

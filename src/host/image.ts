import { ResourceType } from './api.ts';
import { answered } from './script.ts';

/**
 * A picture for the screens before the game, or nothing when it can't be had. On phones it is the host's own record, which
 * has the same size and id as an image element, but comes three frames sooner.
 */
export const loadImage = (address: string): Promise<HTMLImageElement | undefined> =>
  answered(fetched(address), address).catch(() => undefined);

const fetched = (address: string) =>
  new Promise<HTMLImageElement | undefined>((done) => {
    const host = globalThis.__native;
    if (host) {
      const opened = () => (host.openResource(address, ResourceType.IMAGE) ?? undefined) as HTMLImageElement | undefined;
      return host.preloadResource(address, ResourceType.IMAGE, () => done(opened()));
    }
    const image = new Image();
    image.addEventListener('load', () => done(image));
    image.addEventListener('error', () => done(undefined));
    image.src = address;
  });

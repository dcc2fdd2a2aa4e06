import { logger } from '../../runtime/log.ts';
import type { Assets } from '../content/assets.ts';
import type { Atlas } from './atlas.ts';
import type { SkeletonFile } from './data.ts';
import { loadSkeleton } from './loader.ts';
import { unpack } from './packing.ts';
import type { SkeletonData } from './skeleton.ts';

const log = logger('Skeleton');

export const textOf = (bytes: Uint8Array | undefined): string => (bytes ? new TextDecoder().decode(bytes) : '');

/** From the bytes of a file, which may be missing, to its tree. Scene files hold the places in this table. */
export const dataFormats = {
  /** A missing or empty file is an empty skeleton. */
  Json: (bytes) => JSON.parse(textOf(bytes) || '{}'),
  /** A missing file is no skeleton. */
  Json2: (bytes) => bytes && JSON.parse(textOf(bytes)),
  Binary: (bytes) => unpack(bytes ?? new Uint8Array()),
} satisfies Record<string, (bytes: Uint8Array | undefined) => unknown>;
export type DataFormat = keyof typeof dataFormats;

/** What can't be read is a warning and no skeleton: the scene around it is still shown. */
export function readData(format: DataFormat, atlas: () => Atlas, name: string, content: Pick<Assets, 'file'>): SkeletonData | undefined {
  try {
    const file: unknown = dataFormats[format](content.file?.(name));
    return file === undefined ? undefined : loadSkeleton(file as SkeletonFile, atlas());
  } catch (error) {
    log.warn(`Read skeleton data ${name} failed: ${error}`);
    return undefined;
  }
}

import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { range } from '../../../runtime/numbers.ts';
import { list, must, num, type Of, text } from '../../../runtime/record.ts';

const log = logger('Blast', Category.FEATURE);

/** How the blocks of a board stand: each from its middle to that of the board, in blocks. */
const BlastLayoutManifest = { layoutId: must(text), items: list({ x: num, y: num }) };
export type Layout = Readonly<Of<typeof BlastLayoutManifest>>;

export const assetGroup = 'blast';
const manifests = 20;

/** The season's layouts are spread over manifests with one each. Nothing when none has this one. */
export async function resolveLayout(host: Host, layoutId: string): Promise<Layout | undefined> {
  log.info(`Resolving Blast layout for layoutId: ${layoutId}`);
  const asset = await optionalAsset(host, assetGroup);
  for (const name of range(manifests).map((n) => `itemsManifest_${n}`)) {
    const manifest = asset?.object(name, BlastLayoutManifest);
    if (!manifest) log.warn(`Failed to load manifest: ${name}`);
    if (manifest?.layoutId !== layoutId) continue;
    log.info(`Resolved Blast layout via manifest ${name}`);
    return manifest;
  }
  log.error(`Could not find layout with ID: ${layoutId} after checking ${manifests} manifests`);
  return undefined;
}

/** Four in a row, for a board whose layout is missing: the player can go on. */
export const plainLayout = (layoutId: string): Layout => ({
  layoutId,
  items: range(16).map((i) => ({ x: (i % 4) - 1.5, y: Math.floor(i / 4) - 1.5 })),
});

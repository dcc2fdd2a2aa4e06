import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { byKey, text } from '../../../runtime/record.ts';
import type { ClawItem } from './server.ts';
import { assetId, toys } from './theme.ts';

const byName = byKey(text);
const drawn: readonly string[] = toys;
const [jackpotToy, ...others] = toys;

/**
 * How the toys of a level look, by their place in it. The operators may choose the toy for a reward by the id of its item
 * (`toys`), and a picture for a toy and its type (`toyImages`: "bear_REGULAR").
 */
export async function toyPictures(host: Host): Promise<(item: ClawItem, place: number) => string> {
  const asset = await optionalAsset(host, assetId);
  const [chosen, images] = [asset?.object('toys', byName) ?? {}, asset?.object('toyImages', byName) ?? {}];
  return ({ type, skuUnits }, place) => {
    const toy = type === 'JACKPOT' ? jackpotToy : (chosen[skuUnits[0]?.skuId ?? ''] ?? others[place % others.length]!);
    return images[`${toy}_${type}`] ?? (drawn.includes(toy) ? `SkuMachine/toy-${toy}` : 'ui/gift');
  };
}

/** What the machine has won: in one spin, and over a whole visit. */

import type { PictureHolder } from '../../../framework/views/pictures.ts';
import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { isSignificant, type Sku, skuOf } from '../../../store/rewards/api.ts';
import type { PrizeRecord } from './server.ts';

export const generalIcon = 'ui/gift';
const winIconAssetNameFormat = 'ace_machine_icon_{0}';
export const imageNameOf = (name: string): string => winIconAssetNameFormat.replace('{0}', name);

/** Where a picture is, by its name: the operators may have drawn one for the season. */
export type Icons = (imageName: string) => string;
export async function loadIcons(host: Host): Promise<Icons> {
  const asset = await optionalAsset(host, 'ace_machine');
  const own = (imageName: string) => `AceMachine/MainScreen/Reel/${imageName.replace(imageNameOf(''), '')}`;
  return (imageName) => asset?.media(imageName) ?? own(imageName);
}

export interface AceMachinePrize {
  readonly imageName: string;
  readonly packageId: string;
  readonly amount: number;
  readonly skuId: string;
}
export const prizeOf = ({ name, prizeData: { packageId, amount }, skuId }: PrizeRecord): AceMachinePrize => ({
  imageName: imageNameOf(name),
  packageId,
  amount,
  skuId,
});

/** Shows a prize by its own picture, or where nobody has drawn one by that of its item. */
export async function showPrizePicture(icon: PictureHolder, icons: Icons, { imageName, skuId }: AceMachinePrize): Promise<void> {
  for (const address of [icons(imageName), `Rewards/${skuId}`, generalIcon]) if (await icon.load(address)) return;
}

export const skuOfPrize = ({ skuId, amount, packageId }: AceMachinePrize): Sku => skuOf(skuId, { amount, ...(packageId && { packageId }) });

/** One without an amount is one thing. */
const counted = ({ amount }: AceMachinePrize) => (isSignificant(amount) ? amount : 1);

/** Prizes that look alike are one line: it belongs to the latest of them, and has the amounts of all. */
export function addSpinResult(
  sums: ReadonlyMap<string, AceMachinePrize>,
  prizes: readonly AceMachinePrize[],
): Map<string, AceMachinePrize> {
  const all = new Map(sums);
  for (const prize of prizes) {
    const { imageName } = prize;
    all.set(imageName, { ...prize, amount: (all.get(imageName)?.amount ?? 0) + counted(prize) });
  }
  return all;
}

/** Pods: what they are called, what they look like, and what may be in them. */

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { boxStates } from '../../../framework/look/box.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { build, holder, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { int, maybe, num, type Of, text } from '../../../runtime/record.ts';
import { words } from '../../../runtime/words.ts';
import { getAdditionalData, rewardKind, type Sku, SkuId } from '../../../store/rewards/api.ts';
import type { Chest, PartyInfo } from './party.ts';
import { type PodType, podTypeOf } from './theme.ts';

/** Where the operators' art of a season lies, by the pod's type and its place among those. */
const keyed =
  (what: string) =>
  (type: string, assetIndex: number): string =>
    `${what}_${type}_${assetIndex}`.toLowerCase();
export const assetKeys = {
  betIndicator: keyed('bet_indicator'),
  podName: keyed('pod_name'),
  collectPopup: keyed('collect_popup'),
  pod: keyed('pod'),
  background: keyed('pod_background'),
} as const;
type AssetKey = keyof typeof assetKeys;

type PodLook = Pick<Chest, 'type' | 'assetIndex'>;

const sceneOf = (type: PodType) =>
  sceneView(`VuzuRorOvaze/Pods/scenePod${type}.object`, { box: states('box', ...boxStates), art: holder('podArt') });
const scenes = { BLUE: sceneOf('BLUE'), PINK: sceneOf('PINK'), GOLD: sceneOf('GOLD'), ULTRA: sceneOf('ULTRA') } as const;
type PodView = ViewOf<typeof scenes.BLUE>;

/** Puts the pod into a node, in place of the one before it: as its type looks, or as this season's art shows it. */
export async function showPod(
  host: Host,
  into: SceneNode,
  pod: PodLook,
  info: Pick<NonNullable<PartyInfo>, 'podAssetId'> | undefined,
  key: AssetKey = 'pod',
): Promise<PodView> {
  const view = await build(host, scenes[podTypeOf(pod.type)], into);
  const asset = info?.podAssetId && { assetId: info.podAssetId, assetName: assetKeys[key](pod.type, pod.assetIndex) };
  if (asset) host.start(async (me) => void ((await bindImage(me, asset, view.art)) && (view.box.visible = false)));
  return view;
}

/** The season's name for it, or that of its type. */
export async function podName(host: Host, pod: PodLook, info: Pick<NonNullable<PartyInfo>, 'podAssetId'> | undefined): Promise<string> {
  let name = words(host, `party_pod${podTypeOf(pod.type)}`);
  if (info?.podAssetId)
    await bindText(host, { assetId: info.podAssetId, assetName: assetKeys.podName(pod.type, pod.assetIndex) }, (text) => (name = text));
  return name.toUpperCase();
}

/** Of a pod that is a reward itself. */
export const PodDataForm = {
  minGems: maybe(num),
  maxGems: maybe(num),
  minMultiplier: maybe(num),
  maxMultiplier: maybe(num),
  multiplier: maybe(num),
  type: text,
  assetIndex: int,
};
export type PodData = Of<typeof PodDataForm>;

/** "5 - 10" gems, or how many times the bet it holds: "X2 - X5", "X3". */
export function podRange({ minGems, maxGems, minMultiplier, maxMultiplier, multiplier }: Partial<PodData>): string {
  if (minGems !== undefined && maxGems !== undefined) return `${minGems} - ${maxGems}`;
  if (minMultiplier !== undefined && maxMultiplier !== undefined) return `X${minMultiplier} - X${maxMultiplier}`;
  return multiplier === undefined ? '' : `X${multiplier}`;
}
const podDataOf = (sku: Sku): PodData | undefined => (sku.skuId === SkuId.MEGA_POD ? getAdditionalData(sku, PodDataForm) : undefined);

const range = (sku: Sku) => podRange(podDataOf(sku) ?? {});
export const podReward = rewardKind(SkuId.MEGA_POD, {
  icon: (sku) => `VuzuRorOvaze/InMachineIndication/pod-${podTypeOf(podDataOf(sku)?.type ?? '').toLowerCase()}`,
  caption: range,
  description: (sku, host) => [words(host, `party_pod${podTypeOf(podDataOf(sku)?.type ?? '')}`), range(sku)].join(' ').trim(),
});

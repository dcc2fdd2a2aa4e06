import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { offer, type Outlet, outlet } from '../screen/outlets.ts';

const log = logger('FeatureToolkit', Category.FEATURE);

/** Where the law asks for a notice, its module fills these. */
export const RegulationDisclaimerOutlet = outlet('regulationDisclaimer');

const alignments = ['default', 'left-up', 'right-up', 'left-down', 'right-down', 'up-left', 'up-right'] as const;
export type LootBoxAlignment = (typeof alignments)[number];
/** By the side to which the notice opens. */
export const LootBoxOutlets = Object.fromEntries(alignments.map((side) => [side, outlet(`lootBoxRegulation:${side}`)])) as Readonly<
  Record<LootBoxAlignment, Outlet>
>;

export const bindRegulationDisclaimer = (host: Host, holder: SceneNode): void => offer(host, RegulationDisclaimerOutlet, holder);

interface Alignment {
  readonly alignment?: string;
  readonly hAlignment?: 'left' | 'right';
  readonly vAlignment?: 'up' | 'down';
}

/** Keeps room for the notice about random prizes, while the host lives. */
export function bindLootBoxRegulation(host: Host, container: SceneNode, { alignment, hAlignment, vAlignment }: Alignment = {}): void {
  const wanted = alignment ?? (hAlignment && vAlignment ? `${hAlignment}-${vAlignment}` : 'default');
  const side = alignments.find((one) => one === wanted);
  if (!side) log.warn(`bindLootBoxRegulation alignment [${wanted}] is not supported`);
  offer(host, LootBoxOutlets[side ?? 'default'], container);
}

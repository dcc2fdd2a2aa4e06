import type { LobbyFeaturePreviewType } from './api.ts';

/** How the operators call them. */
const names = new Map<string, LobbyFeaturePreviewType>([
  ['skuMachine', 'SKU_MACHINE'],
  ['purchaseBar', 'PURCHASE_BAR'],
  ['questV3', 'QUEST_V3'],
  ['glimCity', 'GLIM_CITY'],
  ['dormantManagement', 'DORMANT_MANAGEMENT'],
  ['lavaQuest', 'LAVA_PLAYLIST'],
]);

const usual = new Map(Object.entries({ SKU_MACHINE: 0, PURCHASE_BAR: 1, QUEST_V3: 2, GLIM_CITY: 3, LAVA_PLAYLIST: 3 }));

/** The operators' order replaces the usual one, unless it names nothing that we know. What an order doesn't name comes last. */
export function getItemOrder(type: LobbyFeaturePreviewType, itemIds: readonly string[]): number {
  const types = [...new Set(itemIds.flatMap((id) => names.get(id) ?? []))];
  const order = types.length > 0 ? new Map(types.map((named, place) => [named, place])) : usual;
  return order.get(type) ?? order.size;
}

export const isKnownItem = (itemId: string): boolean => names.has(itemId);

import { type Host, perSession } from '../../../runtime/host.ts';
import { playerGrew } from '../../../runtime/wallet.ts';
import { inCase, log } from './model.ts';
import { type ClawItem, ClawServer, type Level } from './server.ts';

/** The toys of each level, once somebody has looked at it. */
const known = perSession(() => new Map<string, readonly ClawItem[]>());
/** Those whose toys have come since the player has last grown: they bring more with each new level. */
const upToDate = perSession((session) => {
  const levelIds = new Set<string>();
  session.on(session.get(playerGrew), () => levelIds.clear());
  return levelIds;
});

export const itemsOf = (host: Host, level: Level | undefined): readonly ClawItem[] => host.get(known).get(level?.id ?? '') ?? [];

/** Answers whether there are toys for every one of the levels. Only those are asked for that are missing or old. */
export async function loadLevels(host: Host, levels: readonly Level[]): Promise<boolean> {
  log.info(
    `Getting level data for level(s) ${levels.map(({ id, index }) => `SkuMachineLevelModel(ID: "${id}", index: ${index})`).join(', ')}`,
  );
  const [items, fresh] = [host.get(known), host.get(upToDate)];
  const levelIds = [...new Set(levels.flatMap(({ id }) => (items.get(id)?.length && fresh.has(id) ? [] : id)))];
  if (levelIds.length === 0) return true;
  const answer = await host.attempt(host.ask(ClawServer.getLevelsData, { levelIds }));
  for (const id of levelIds) {
    const found = answer?.[id];
    if (found) {
      items.set(id, found.filter(inCase));
      fresh.add(id);
    } else if (!items.get(id)?.length) return false;
  }
  return true;
}

/** The claw has taken a toy out. Not every server tells that with the machine. */
export function takeOut(host: Host, level: Level, itemId: string): void {
  const left = itemsOf(host, level).map((item) => (item.id === itemId ? { ...item, status: 'REWARDED' as const } : item));
  host.get(known).set(level.id, left);
}

/** A new season brings other toys. */
export const forgetLevels = (host: Host): void => host.get(known).clear();

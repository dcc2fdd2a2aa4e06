const maps = ['BOATS_MAP', 'BARNS_MAP', 'PATH_MAP', 'PINECREST'] as const;
export type MapName = (typeof maps)[number];
const questEnding = '_WITH_GLIMQUEST';
/** One for each map, and one for its quest edition. */
export type ProgressMapKey = MapName | `${MapName}${typeof questEnding}`;

export const keyIn = (isQuestEdition: boolean, map: MapName): ProgressMapKey => (isQuestEdition ? `${map}${questEnding}` : map);
export const isOfQuest = (key: string): boolean => key.endsWith(questEnding);

/** The map that a key belongs to, in both editions. */
export function mapOf(key: string): MapName {
  const map = maps.find((name) => key === name || key === name + questEnding);
  if (!map) throw new Error(`There is no progress map "${key}". There are ${maps.join(', ')}, each also with ${questEnding}.`);
  return map;
}

/** The quest edition of a machine is the same one under another number. It has its own requests, bets and state. */
const questOffset = 11_000;

export const isQuestEdition = (id: number): boolean => id > questOffset && id < questOffset + 1000;
/** The number of the machine whose code, pictures and rules it has. */
export const editionOf = (id: number): number => (isQuestEdition(id) ? id - questOffset : id);
/** The key by which the server knows a bonus game or a jackpot in this edition. */
export const editionKey = (id: number, key: string): string => (isQuestEdition(id) ? `${key}GlimQuest` : key);

/** The asset package with its scenes. */
export const packageOf = (id: number): string => `game${editionOf(id)}`;
/** Where that package has a scene of the machine. The "@" in some paths stands for nothing here. */
export const sceneAddress = (id: number, path: string): string => `${packageOf(id)}/${path.replace('@', '')}`;

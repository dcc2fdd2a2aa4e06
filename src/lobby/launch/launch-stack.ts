/** From where machines are opened. */
export type LaunchSource = (typeof fromMachine)[number] | (typeof fromLobby)[number];

/** These are asked for while a machine is open. */
const fromMachine = [
  'IN_GAME_DOVOVOVUREV',
  'MACHINE_UNLOCKED',
  'SMASH_IT_ARENA_IN_MACHINE',
  'GLIM_QUEST_V3_IN_MACHINE',
  'MACHINE_SIDE_PANEL',
  'BET_INDEX_ARENA_IN_MACHINE',
  'MES_ARENA',
] as const;
const fromLobby = [
  'LOBBY',
  'LOBBY_CLASSICS_ROOM',
  'LOBBY_FAVORITES_ROOM',
  'LOBBY_GLIMCLUB_ROOM',
  'BANNER',
  'ONBOARDING_TUTORIAL',
  'WOS',
  'LAVA_LOBBY',
  'PLAY_TOGETHER',
  'CLAN',
  'GCP',
  'NO_GAME',
  'SLOT',
] as const;

export const isFromMachine = (source: LaunchSource): boolean => (fromMachine as readonly string[]).includes(source);

/** One place on the way to a machine. For a machine, `SLOT`, the additional id is its number. */
export interface LaunchEntry {
  readonly source: LaunchSource;
  readonly additionalId: string;
  readonly originId: string;
}
export type LaunchStack = readonly LaunchEntry[];

/** The way goes on from the machine that is open, if there is one. */
export function pushLaunch(way: LaunchStack, entry: LaunchEntry, openMachine = -1): LaunchStack {
  const isNamed = openMachine === -1 || String(openMachine) === entry.additionalId;
  return [...way, entry, ...(isNamed ? [] : [{ source: 'SLOT' as const, additionalId: String(openMachine), originId: '' }])];
}

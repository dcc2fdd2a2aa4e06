import { type Host, perSession } from '../../runtime/host.ts';
import { int, or } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';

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
  'DEEP_LINK',
  'AUTO_LAUNCH',
  'MACHINE_PLAYLIST',
  'DYNAMIC_FRAME',
] as const;

export const isFromMachine = (source: LaunchSource): boolean => (fromMachine as readonly string[]).includes(source);

/** One place on the way to a machine. For a machine, `SLOT`, the additional id is its number. */
interface LaunchEntry {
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

/** The machine from which the player has come, or -1. */
export const getLastOpenSlotId = (way: LaunchStack): number => Number(way.findLast(({ source }) => source === 'SLOT')?.additionalId || -1);

/** The way as one word: the last place that was no machine. */
export const originOf = (way: LaunchStack): string => way.findLast(({ source }) => source !== 'SLOT')?.source ?? '';

/** As those outside the client number them; 0 is the lobby. */
export const launchSourceOf = (number: number): LaunchSource => [...fromLobby, ...fromMachine][number] ?? 'LOBBY';

/** The machine that was opened last, or -1, and how the player has come there: the first place first. */
export const launchStack = perSession((): { machine: number; way: LaunchStack } => ({ machine: -1, way: [] }));

/** The machine that the player has opened last, also in an earlier session; -1 for who has never opened one. */
export const LastGame = saved({ lastOpenGameId: or(int, -1) });

/** The player passes through another place on their way, such as a feature's screen. */
export function addItemInLaunchStack(host: Host, source: LaunchSource, additionalId = '', originId = ''): void {
  const stack = host.get(launchStack);
  stack.way = pushLaunch(stack.way, { source, additionalId, originId });
}

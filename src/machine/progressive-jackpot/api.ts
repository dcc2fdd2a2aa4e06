/** Jackpots that several machines share and all players fill: what is known of them, and what others may ask. */

import { hasFlag } from '../../framework/feature.ts';
import { event, request, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { flag, int, lenient, list, maybe, must, nameIn, num, type Of, oneOf, or, text } from '../../runtime/record.ts';
import type { FeatureId } from '../../runtime/server/flags.ts';
import { Signal } from '../../runtime/signal.ts';

/** By the number that the server sends. */
const kindIds = { UNKNOWN: 0, SUPER: 1, LINKED: 2 } as const;
export type JackpotKind = keyof typeof kindIds;
/** A player has the jackpots of a kind by its flag. */
const flagOfKind: Readonly<Partial<Record<JackpotKind, FeatureId>>> = { SUPER: 'SuperJackpot', LINKED: 'LinkedJackpot' };
export const jackpotFlags = Object.values(flagOfKind);

/** The smallest first; a jackpot need not have all of them. */
export const poolTypes = ['MINOR', 'MAJOR', 'GRAND', 'SUPER'] as const;
export type JackpotPoolType = (typeof poolTypes)[number];

const Winner = { name: text, avatar: int, amount: num, timestamp: num, is_me: flag };
const Pool = {
  pool_type: must(oneOf(...poolTypes)),
  /** A closed one has just been won and shows its winner until it opens again. */
  status: oneOf('OPEN', 'CLOSED'),
  name: text,
  amount: num,
  /** What all players together add to it. */
  amount_per_second: num,
  /** The lowest total bet that can win it. */
  bet_from: num,
  winner: lenient(Winner),
};
/** One jackpot, as the server sends it. */
export const JackpotRecord = {
  jackpot_kind_id: nameIn(kindIds),
  jackpot_id: int,
  name: maybe(text),
  machines_info: list({ machine_id: int }),
  pools_info: list(Pool),
};
export type JackpotRecord = Of<typeof JackpotRecord>;

export interface JackpotWinner {
  readonly name: string;
  /** Counted from 0; `avatarPicture` shows it. */
  readonly avatar: number;
  readonly amount: number;
  /** When it was won. */
  readonly timestamp: number;
  readonly isMe: boolean;
}
/** The pictures are numbered from 1. */
export const avatarPicture = ({ avatar }: Pick<JackpotWinner, 'avatar'>): string => `Jackpot/Avatars/Avatar${avatar + 1}`;

export interface JackpotPool {
  readonly type: JackpotPoolType;
  readonly status: 'OPEN' | 'CLOSED';
  readonly name: string;
  /** Coins in it now. */
  readonly prize: number;
  readonly betFrom: number;
  readonly winner?: JackpotWinner | undefined;
}
export interface Jackpot {
  readonly id: number;
  readonly kind: JackpotKind;
  readonly name: string;
  readonly machines: readonly number[];
  readonly pools: readonly JackpotPool[];
  /** When the server told it. */
  readonly timestamp: number;
}
export interface JackpotGameInfo {
  readonly jackpot: Pick<Jackpot, 'id' | 'pools'> & Partial<Jackpot>;
}

/** The switch of the whole feature, which follows its flags. */
export class JackpotFeature {
  readonly disabled = new Signal();
  #isEnabled = true;

  get isEnabled(): boolean {
    return this.#isEnabled;
  }
  enable(): void {
    this.#isEnabled = true;
  }
  disable(): void {
    if (!this.#isEnabled) return;
    this.#isEnabled = false;
    this.disabled.emit();
  }
}

/** All jackpots at one moment. */
export class JackpotsData {
  readonly #hasData: boolean;

  constructor(
    isEmpty: boolean,
    private readonly byGame: ReadonlyMap<number, JackpotGameInfo>,
    private readonly list: readonly Jackpot[],
    private readonly feature: JackpotFeature | undefined,
  ) {
    this.#hasData = !isEmpty;
  }
  get noData(): boolean {
    return !this.#hasData || !this.feature?.isEnabled;
  }
  getJackpotGameInfo(gameId: number): JackpotGameInfo | undefined {
    return this.noData ? undefined : this.byGame.get(gameId);
  }
  get games(): readonly JackpotGameInfo[] {
    return this.noData ? [] : [...this.byGame.values()];
  }
  get jackpots(): readonly Jackpot[] {
    return this.noData ? [] : this.list;
  }
}

class JackpotRepository {
  readonly feature = new JackpotFeature();
  /** What the server has said last, grown to the present. It changes every second while somebody asks for jackpots. */
  readonly jackpots = new Observable(new JackpotsData(true, new Map(), [], this.feature));
  /** The server has told something new. */
  readonly dataUpdated = new Signal();

  show(jackpots: readonly Jackpot[]): void {
    const games = new Map(jackpots.flatMap((jackpot) => jackpot.machines.map((machine) => [machine, { jackpot }] as const)));
    this.jackpots.value = new JackpotsData(false, games, jackpots, this.feature);
  }
}
export const jackpotRepository = perSession(() => new JackpotRepository());

/** What the parts of a jackpot's plaque are called in the scenes of tiles and banners. */
const viewNames = {
  SUPER: {
    usual: {
      jackpotArenaPart: 'SuperJackpot',
      jackpotDovovovurevPart: 'SuperJackpotForBanner',
      linkedJackpotPart: 'LinkedJackpotIndication',
      linkedJpChain: 'LinkedJackpotChain',
    },
  },
} as const;
type ViewNames = (typeof viewNames)['SUPER']['usual'];
export const getNamesByKind = (kind: JackpotKind | undefined, variant: 'usual' = 'usual'): ViewNames | undefined =>
  kind === 'SUPER' ? viewNames[kind][variant] : undefined;
export const getAllJackpotViewNames = (): string[] => [
  ...new Set(Object.values(viewNames).flatMap((variants) => Object.values(variants).flatMap((names) => Object.values(names)))),
];

export const isGameWithJackpot = (info: JackpotGameInfo | undefined): info is JackpotGameInfo => (info?.jackpot.pools.length ?? 0) > 0;

export function isJackpotEnabledForGame(host: Host, { jackpot: { kind } }: JackpotGameInfo): boolean {
  const id = kind && flagOfKind[kind];
  return host.get(jackpotRepository).feature.isEnabled && id !== undefined && hasFlag(host, id);
}

/** Points that every bet in a machine with a jackpot brings. */
export const JackpotProgression = { level: or(int, 1), levelReward: num, points: num, pointsInLevel: or(num, 1) };
export type JackpotProgression = Of<typeof JackpotProgression>;

export const Jackpots = topic('GB.Jackpots', {
  gameInfo: request<{ gameId: number }, JackpotGameInfo | undefined>('GetJackpotGameInfo'),
  isEnabledForGame: request<{ gameId: number; jackpotId: number }, boolean>('IsJackpotEnabledForGame', false),
  /** Keeps the jackpots fresh until somebody stops it. A new start ends the one before. */
  startRequestor: request<{ everyMs?: number }>('StartJackpotRequestor'),
  stopRequestor: request('StopJackpotRequestor'),
  /** With what an answer has brought, or else the server is asked. */
  updateProgression: request<{ progression?: JackpotProgression }>('UpdateJackpotProgression'),
  progressionUpdated: event<JackpotProgression>('JackpotProgressionUpdated'),
  /** The pools beside the reels have come, or gone. */
  panelVisibilityChanged: event<boolean>('JackpotPanelVisibilityChanged'),
});

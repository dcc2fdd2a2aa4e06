import { live } from '../runtime/live.ts';
import { endsIn, flag, int, list, maybe, must, num, type Of, oneOf, or, text } from '../runtime/record.ts';
import { get, type CallOptions, server } from '../runtime/server.ts';
import { jackpotLabels } from './tiles/indications.ts';

/** A machine as the server lists it. */
export const MachineRow = {
  id: must(int),
  name: text,
  /** Where it stands: "lobby", "classic" … */
  type: or(text, 'lobby'),
  level: or(int, 1),
  isActive: or(flag, true),
  isComingSoon: flag,
  isMaintenance: flag,
  isNew: flag,
  /** Its tile sparkles. */
  isAnimated: flag,
  /** Its pictures come with the game, and can't be deleted. */
  isEmbedded: flag,
  /** Of its packages. */
  resourceVersion: (raw: unknown, at?: string) => text(raw, at).replace(/^0?$/, '0.0.0'),
  /** Built outside the client. */
  isSharable: flag,
  /** What its bets are paid in. */
  currency: or(text, 'MONEY'),
  /** Stands in the hall as large as four others. */
  isLarge: flag,
  /** Pictures from the web in place of its own tile; the long one is preferred. */
  icon: text,
  iconLong: text,
  /** What must be there before it opens. */
  packages: list(text),
  /** For its tile, while no jackpot service tells. */
  jackpot: num,
  jackpotPerSecond: num,
  jackpotLabel: oneOf('SuperJackpot', ...jackpotLabels),
};
export type MachineRow = Of<typeof MachineRow>;

/** A recommendation: a machine, or a picture that does something else. */
const PosterRow = {
  id: must(text),
  /** "sticky" beside the hall, "bottom" below it, any other between the machines. */
  group: or(text, 'sticky'),
  type: or(text, 'BANNERS'),
  badgeType: text,
  /** Keys of texts. */
  title: text,
  line: text,
  caption: text,
  machine: maybe(int),
  /** Fills the poster; or stands between its words, if it has a title. */
  url: text,
  action: text,
  actionData: text,
  endsAt: maybe(endsIn),
};

const path = 'stage_data:lobby_server_path';
const machines = (options?: CallOptions) => get('machines', { type: maybe(text) }, { machines: maybe(list(MachineRow)) }, options);

export const LobbyServer = server(path, {
  /** All machines, or those of one type. */
  machines: machines(),
  posters: get('posters', {}, { posters: list(PosterRow) }),
});

export interface MachineRequestOptions {
  /** Whether a request that gets lost is sent again; by default it is. */
  readonly withRetry?: boolean | undefined;
  /** 0 for the usual time. */
  readonly timeoutSeconds?: number | undefined;
}
export function machinesWith(options: MachineRequestOptions | undefined): typeof LobbyServer.machines {
  if (!options) return LobbyServer.machines;
  const { withRetry = true, timeoutSeconds = 0 } = options;
  return { ...machines({ isRepeatable: withRetry, ...(timeoutSeconds > 0 && { timeoutMs: timeoutSeconds * 1000 }) }), base: path };
}

export const posters = live(LobbyServer.posters, {
  isNone: ({ posters }) => posters.length === 0,
  freshUntil: ({ posters }) => Math.min(...posters.map(({ endsAt = Infinity }) => endsAt)),
});

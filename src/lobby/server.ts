import { live } from '../runtime/live.ts';
import { endsIn, flag, int, list, maybe, must, num, type Of, or, text } from '../runtime/record.ts';
import { get, server } from '../runtime/server.ts';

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
  /** Built outside the client. */
  isSharable: flag,
  /** What its bets are paid in. */
  currency: or(text, 'MONEY'),
  /** Stands in the hall as large as four others. */
  isLarge: flag,
  /** A picture from the web, where the game has none of its own. */
  icon: text,
  /** What must be there before it opens. */
  packages: list(text),
  /** The most that can be won at once. */
  jackpot: num,
};
export type MachineRow = Of<typeof MachineRow>;

/** A recommendation: a machine, or a picture that does something else. */
const Poster = {
  id: must(text),
  /** Keys of texts. */
  title: text,
  line: text,
  machine: int,
  picture: text,
  action: text,
  data: text,
  endsAt: maybe(endsIn),
};
export type Poster = Of<typeof Poster>;

export const LobbyServer = server('stage_data:lobby_server_path', {
  /** All machines, or those of one type. */
  machines: get('machines', { type: maybe(text) }, { machines: list(MachineRow) }),
  posters: get('posters', {}, { posters: list(Poster) }),
});

export const posters = live(LobbyServer.posters, {
  freshUntil: ({ posters }) => Math.min(...posters.map(({ endsAt = Infinity }) => endsAt)),
});

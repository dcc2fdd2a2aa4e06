import { clock } from '../runtime/clock.ts';
import { live, updating } from '../runtime/live.ts';
import { endsIn, flag, int, list, maybe, must, num, type Of, or, text } from '../runtime/record.ts';
import { get, post, server } from '../runtime/server.ts';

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

const TimedBonus = {
  id: must(text),
  type: or(text, 'SPECIAL_BONUS'),
  coins: num,
  readyAt: endsIn,
  /** The game was left before its end. */
  isRestore: flag,
  /** Until the large prize that comes beside the others; 0 for none. */
  lottoDays: int,
};
export type TimedBonus = Of<typeof TimedBonus>;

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
  bonus: get('bonus', {}, TimedBonus),
  /** The same bonus is paid once, however often it is asked for. */
  collectBonus: post('bonus/collect', { id: must(text) }, { coins: num, next: TimedBonus }),
});

export const posters = live(LobbyServer.posters, {
  freshUntil: ({ posters }) => Math.min(...posters.map(({ endsAt = Infinity }) => endsAt)),
});

export const timedBonus = live(LobbyServer.bonus);
export const collectBonus = updating(timedBonus, LobbyServer.collectBonus, ({ next }) => next);

export const isReady = ({ readyAt }: TimedBonus) => readyAt <= clock.now();

import { every, int, list, maybe, must, num, type Of, oneOf, text, wholeNumber } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

const ofAlbum = { albumId: must(int) };
const User = { spins: int };

const State = {
  /** Without its reels the machine can't be played. */
  configuration: must({
    /** The names of its icons, in the order in which they pass. */
    reels: every({ icons: every(text) }),
  }),
  user: User,
};
export type AceMachineState = Of<typeof State>;

const Prize = {
  /** Its picture is named after it. */
  name: must(text),
  prizeData: must({ packageId: text, amount: num }),
  skuId: text,
};
export type PrizeRecord = Of<typeof Prize>;

const Spin = {
  /** Which icon of each reel comes to rest on the line. */
  reelResults: every(wholeNumber),
  prizes: list(Prize),
  /** How great the moment is. */
  win: maybe(oneOf('SMALL', 'MEDIUM', 'BIG', 'HUGE')),
  /** Not every server repeats how many spins are left. */
  user: maybe({ spins: maybe(int) }),
};
export type AceMachineSpin = Of<typeof Spin>;

export const AceMachineServer = server('stage_data:ace_machine_service_path', {
  state: get('state', ofAlbum, State),
  /** One spin, and what it wins. A repeated request gets the same answer, and costs no second spin. */
  spin: post('spin', ofAlbum, Spin, { hasGuid: true }),
});

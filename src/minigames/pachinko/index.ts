/** Boards open when the player gets them, one after the other, and come back until they have been played. */

import { Recovery } from '../../features/shared/recovery/api.ts';
import { feature } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { answer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { playedBonus, type UserBonus, userBonuses } from '../../store/user-bonuses/api.ts';
import { Pachinko } from './api.ts';
import { playPachinko } from './game.ts';
import { howToPlay, PlayOrPostpone, showHeatTutorial } from './help.ts';
import { getRewardsPins, playOrPostponeModel } from './model.ts';
import { PachinkoServer } from './server.ts';
import { getPreviews, loadStartModel } from './service.ts';
import { boardsIn, hearOfBoards, type ReceivedBoard } from './trigger.ts';

/** Boards that are played, and those that wait for their turn. Several may tell of the same one. */
const open = perSession(() => new Map<string, { readonly host: Host; isPlayed: boolean }>());

type Work = (host: Host, begins: () => void) => Promise<boolean | undefined>;

/** Plays each board once, whoever asks. One that waits gives way to `isAsked`, a wish of the player. Then the server says which are left. */
async function once(host: Host, boardId: string, work: Work, isAsked = false): Promise<boolean> {
  const boards = host.get(open);
  const other = boards.get(boardId);
  if (other && (other.isPlayed || !isAsked)) return false;
  other?.host.end();
  const mine = { host: host.child(), isPlayed: isAsked };
  boards.set(boardId, mine);
  try {
    const isOver = await host.run((me) => {
      mine.host.own(() => me.end());
      return work(me, () => (mine.isPlayed = true));
    });
    if (isOver) host.publish(Recovery.requestRecoveryFeaturesUpdate);
    return isOver ?? false;
  } finally {
    mine.host.end();
    if (boards.get(boardId) === mine) boards.delete(boardId);
  }
}
const play: (boardId: string) => Work = (boardId) => (host, begins) => {
  begins();
  return playPachinko(host, boardId);
};

/** Whether the player plays it now. Later it waits in the inbox. */
async function askWhen(host: Host, boardId: string): Promise<'PLAY' | 'POSTPONE' | undefined> {
  const model = await loadStartModel(host, boardId);
  if (!model) return undefined;
  if (model.balls.some(({ dropped }) => dropped)) return 'PLAY';
  const asWon = { boardId, pins: getRewardsPins(model, true) };
  return (await host.show(PlayOrPostpone, playOrPostponeModel([asWon, { boardId, pins: getRewardsPins(model) }]))) ?? 'POSTPONE';
}

function follow(host: Host): void {
  const turn = (rank: ReceivedBoard['rank']) => ({ rank, in: ['LOBBY', 'GAME'] }) as const;
  /** Nothing else may come between the player's answer and their board. */
  const receive = ({ boardId, rank, isOptional }: ReceivedBoard) =>
    once(host, boardId, (one, begins) =>
      interrupt(one, turn(rank), async (me) => {
        const choice = isOptional ? await askWhen(me, boardId) : 'PLAY';
        if (choice === 'PLAY') begins();
        if (isOptional && choice) host.publish(Pachinko.playOrPostpone, { boardId, isPlayed: choice === 'PLAY' });
        return choice === 'PLAY' && playPachinko(me, boardId);
      }),
    );
  host.on(Pachinko.playOrPostpone, async ({ boardId, isPlayed }) => {
    if (isPlayed) await receive({ boardId: String(boardId), rank: 'reward' });
    else await host.ask(PachinkoServer.postpone, { boardId: String(boardId) });
  });
  hearOfBoards(host, receive);
}

/** A board that waits in the inbox. */
async function playHeld(host: Host, bonus: UserBonus): Promise<boolean> {
  const [boardId] = boardsIn(bonus);
  if (boardId === undefined) return false;
  let isCollected = false;
  const collectAndPlay: Work = async (me, begins) => {
    await me.get(userBonuses).collect(bonus.bonusId, 'INBOX');
    isCollected = true;
    return play(boardId)(me, begins);
  };
  await once(host, boardId, collectAndPlay, true);
  return isCollected;
}

export default feature({
  always: [
    ...howToPlay,
    answer(Pachinko, {
      getMaxWin: async (host, asked) => (await getPreviews(host, { requests: [asked] }))[0]?.maxWin,
      possibleRewards: async (host, asked) => (await getPreviews(host, asked)).map(({ maxWin }) => maxWin),
      possibleSkus: async (host, asked) =>
        (await getPreviews(host, asked)).map((preview) => getRewardsPins(preview).flatMap(({ rewards }) => rewards)),
      showHeatTutorial,
      play: async (host, { boardId }) => void (await once(host, String(boardId), play(String(boardId)), true)),
    }),
    playedBonus({ skuId: SkuId.PACHINKO, play: playHeld }),
    follow,
  ],
});

/** One round, from the first look at the picture to the coins. */

import { Game } from '../../engine/game/game.ts';
import { hasFlag } from '../../framework/feature.ts';
import { showPurse } from '../../framework/motion/coins.ts';
import { GenericPopup } from '../../framework/popups/generic.ts';
import { popup } from '../../framework/popups/popup.ts';
import { covered } from '../../framework/popups/waiting.ts';
import { routeErrorPopup } from '../../framework/toolkit/popups.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { checkTutorial, skipTutorial } from '../../framework/tutorial/progress.ts';
import { back } from '../../framework/views/view.ts';
import { clock } from '../../runtime/clock.ts';
import { type Host, perSession, Session } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { Random } from '../../runtime/random.ts';
import { int, num, or } from '../../runtime/record.ts';
import { logEvent } from '../../runtime/server.ts';
import { config } from '../../runtime/settings.ts';
import { shared } from '../../runtime/turns.ts';
import { wallet } from '../../runtime/wallet.ts';
import { words } from '../../runtime/words.ts';
import { postProcess } from '../../store/rewards/api.ts';
import { HiddenObject } from './api.ts';
import { HintHighlights, MissClicks } from './model.ts';
import { CompletePopup, InfoPopup, RoundRewardPopup, TimeIsUpPopup } from './popups.ts';
import { RequestQueue } from './requests.ts';
import { caseOf, isSolved, type Round } from './round.ts';
import { MainScreen, parts, type ScreenView } from './screen.ts';
import {
  acknowledgeItemFound,
  getRound,
  getStoryInfo,
  machineProgress,
  pauseGame,
  pauseMinigame,
  refreshStory,
  sharedStory,
  startRound,
  unpauseMinigame,
  useBooster,
  useHint,
} from './service.ts';

const log = logger('HiddenObjectGameController', Category.FEATURE);

/** `LEFT`: the player comes back later. */
type GameResult = 'COMPLETED' | 'TIME_UP' | 'LEFT' | 'ERROR';

const MissClickSettings = config({
  HIDDEN_OBJECT_MISSCLICK_MAXIMUM_NUMBER: or(int, 6),
  /** Milliseconds. */
  HIDDEN_OBJECT_MISSCLICK_TIME_INTERVAL: or(num, 3000),
});

const chance = new Random();
const infoTutorial = 'hidden_object_info';

export async function showInfo(host: Host): Promise<void> {
  const info = await covered(host, async (me) => {
    await refreshStory(me);
    return getStoryInfo(me);
  });
  if (info) await host.show(InfoPopup, { ...info, reward: host.get(sharedStory).reward });
}

/** What goes on between the first look and the end of a round, or until the player leaves it. */
class Play {
  readonly #queue = new RequestQueue();
  readonly #highlights = new HintHighlights();
  readonly #hinted = new Set<string>();
  #misses;
  #point = { x: 0, y: 0 };
  /** While the player may search. */
  #searching: Host | undefined;
  #ticking: Host | undefined;
  #collecting: Promise<unknown> = Promise.resolve();
  /** The player has asked for more hints than there were. */
  #wantsHints = false;

  constructor(
    private readonly host: Host,
    private readonly view: ScreenView,
    private readonly screen: MainScreen,
    private round: Round,
  ) {
    const settings = host.get(MissClickSettings);
    this.#misses = new MissClicks(settings.HIDDEN_OBJECT_MISSCLICK_MAXIMUM_NUMBER, settings.HIDDEN_OBJECT_MISSCLICK_TIME_INTERVAL);
    host.on(host.get(Game).touches.began, ({ x, y }) => void (this.#point = { x, y }));
  }

  async run(): Promise<GameResult> {
    this.#findMissing();
    for (;;) {
      const what = await this.#search();
      if (what === 'LEFT') return what;
      this.#highlights.reset();
      const isAnswered = what !== 'ERROR' && (await covered(this.host, () => this.#queue.wait()));
      if (!isAnswered) return 'ERROR';
      // The last thing may have been found just when the time was up.
      if (this.round.isCompleted) return this.#complete();
      if (!(await this.#goOnAfterTime())) return 'TIME_UP';
    }
  }

  /** Until everything is found, the time is up, a request has failed, or the player leaves. */
  async #search(): Promise<'FOUND' | 'TIME_UP' | 'ERROR' | 'LEFT'> {
    const { view, round, screen } = this;
    const me = (this.#searching = this.host.child());
    const over = me.choice({
      FOUND: round.roundCompleted,
      TIME_UP: round.timeIsUp,
      ERROR: this.#queue.onError,
      LEFT: view.close.tapped,
      back,
    });
    screen.enableItems();
    this.#show();
    me.on(view.area.tapped, () => this.#tap());
    me.on(view.hint.tapped, () => this.#hintClicked());
    me.on(view.info.tapped, () => this.#aside((one) => showInfo(one)));
    me.on(round.timeTick, (left) => {
      screen.setTimeLeft(Math.round(left / 1000) * 1000, round.hintsCount);
      for (const id of this.#highlights.due(clock.now())) screen.highlight(id);
    });
    this.#tick();
    const [what] = await over;
    me.end();
    screen.disableItems();
    if (what !== 'LEFT' && what !== 'back') return what;
    this.host.start(() => pauseMinigame(this.host));
    return 'LEFT';
  }

  #tick(timeLeft?: number): void {
    if (this.#searching!.ended) return;
    this.#ticking = this.#searching!.child();
    this.round.run(this.#ticking, timeLeft);
  }

  #show(): void {
    const { round, screen } = this;
    screen.setCurrentItems(round.itemsToFind);
    screen.setFoundItemsCount(round.foundItems.length, round.items.length);
    screen.setHintsCount(round.hintsCount, this.#canBuyHints);
  }

  /** While something else is on the screen, the clock of the round stands still; what fails there never stops it for good. */
  async #aside(work: (host: Host) => Promise<unknown>): Promise<void> {
    const { host, round } = this;
    this.#ticking?.end();
    await host.attempt(pauseMinigame(host));
    try {
      await work(host);
    } finally {
      if (!host.ended) {
        const going = await covered(host, unpauseMinigame);
        if (going) round.hintsCount = going.hints;
        this.screen.setHintsCount(round.hintsCount, this.#canBuyHints);
        this.#tick(going?.timeLeft);
      }
    }
  }

  // --- things ---

  #tap(): unknown {
    const id = this.screen.itemAt(this.#point, this.#goals);
    if (id !== undefined) return void this.#find(id);
    this.screen.showMiss(this.#point);
    if (!this.#misses.miss(clock.now())) return undefined;
    const { host } = this;
    const easy = { title: words(host, 'hiddenObject_easyTitle'), lines: [words(host, 'hiddenObject_easy')], picture: 'HO/lens' };
    return this.#aside((me) => me.show(GenericPopup, { ...easy, buttons: [words(host, 'popups_btnName_Ok')] }));
  }

  #acknowledge(id: string): void {
    const { round, host } = this;
    const isHinted = this.#hinted.has(id);
    this.#queue.add(async () => {
      const answer = await acknowledgeItemFound(host, id, round.id, isHinted);
      if (answer.is === 'completed') round.end = answer.end;
      return answer.is !== 'failed';
    });
  }

  /** Nobody could find what has no place in the picture, and the round would never be complete. */
  #findMissing(): void {
    for (const id of this.round.itemsToFind.filter((one) => !this.screen.has(one))) {
      log.warn(`The picture has no place for item ${id}`);
      this.#acknowledge(id);
      this.round.find(id);
    }
  }

  #find(id: string): void {
    const { round, screen, host } = this;
    this.#highlights.stopHandling(id);
    this.#acknowledge(id);
    const collected = screen.collect(id);
    this.#collecting = Promise.allSettled([this.#collecting, collected]);
    host.start(() => collected.then(() => this.#show()));
    round.find(id);
  }

  /** Those in the slots; what is still flying there has been found. */
  get #goals(): readonly string[] {
    return this.screen.goals.filter((id) => this.round.itemsToFind.includes(id));
  }

  // --- hints ---

  get #canBuyHints(): boolean {
    return hasFlag(this.host, 'hiddenObjectBulbIndicator');
  }

  #hintClicked(): unknown {
    const toFind = this.#goals;
    if (toFind.length === 0) return undefined;
    if (this.round.hintsCount > 0) return this.#useHint(toFind);
    if (!this.#canBuyHints) return undefined;
    this.#wantsHints = true;
    return this.#aside(async (me) => {
      if (!(await this.#offerHints(me, 'BULB_INDICATOR'))) me.start(() => showTip(me, this.view.hint, words(me, 'hiddenObject_noHints')));
    });
  }

  async #useHint(toFind: readonly string[]): Promise<void> {
    const { round, screen, host } = this;
    const id = toFind[chance.next(toFind.length)]!;
    round.hintsCount--;
    this.#hinted.add(id);
    logEvent(host, 'HIDDEN_OBJECT_HINT_ITEMS', { story_id: host.get(sharedStory).story.storyId, item_ids: round.itemsToFind.join(',') });
    screen.setHintsCount(round.hintsCount, this.#canBuyHints);
    this.#queue.add(() => useHint(host));
    await screen.showHint(id);
    if (round.itemsToFind.includes(id)) this.#highlights.handle(id, clock.now());
  }

  // --- the end ---

  async #complete(): Promise<GameResult> {
    const { host, round } = this;
    const { end } = round;
    if (!end) return 'ERROR';
    await host.wait(this.#collecting);
    await host.show(RoundRewardPopup, {
      roundReward: end.roundReward,
      items: round.items.length,
      onCoinsRecieve: () => this.releaseCoins(),
    });
    const { reward, story: known } = host.get(sharedStory);
    const story = caseOf(end, known);
    if (isSolved(story)) host.get(Session).start((session) => postProcess(session, reward));
    await host.show(CompletePopup, { story, newItems: round.items.length, reward });
    if (this.#hinted.size > 0 || this.#wantsHints) await this.#offerHints(host, 'ROUND_END');
    return 'COMPLETED';
  }
  releaseCoins: () => void = () => {};

  /** Above the picture, which closes only after it. */
  async #offerHints(host: Host, source: 'BULB_INDICATOR' | 'ROUND_END'): Promise<boolean> {
    logEvent(host, 'HIDDEN_OBJECT_HINTS_OFFER', { source });
    const offer = { transactionSourceType: 'HIDDEN_OBJECT_HINTS_OFFER', showImmediately: true } as const;
    return (await host.attempt(host.ask(HiddenObject.sellHints, offer))) ?? false;
  }

  /** A booster gives more time, and the same round goes on. */
  async #goOnAfterTime(): Promise<boolean> {
    const { host, round } = this;
    const { boosters = 0, duration = 0, paymentPageAvailable = false } = (await covered(host, pauseGame)) ?? {};
    const found = round.foundItems.length;
    const answer = await host.show(TimeIsUpPopup, { found, total: round.items.length, boosters, duration });
    if (answer === 'MORE_TIME' && (await covered(host, useBooster))) {
      log.info('Subscribing game screen');
      const extended = await host.attempt(covered(host, (me) => getRound(me, true)));
      if (extended?.id === round.id) this.round = extended;
      else round.addTime(duration); // the booster is used, so the round goes on as far as we know it
      return this.round.timeLeft > 0;
    }
    if (paymentPageAvailable && this.#wantsHints) await this.#offerHints(host, 'ROUND_END');
    return false;
  }
}

/** One that still runs needs nobody's leave. */
async function begin(host: Host, round: Round): Promise<boolean> {
  if (round.status === 'RUNNING') return true;
  if (round.status === 'WAITING') return startRound(host);
  const going = await unpauseMinigame(host);
  if (going) round.resume(going);
  return going !== undefined;
}

const RoundScreen = popup(
  'HO/MainScreen/Placeholder/sceneHOMainScreen@.object',
  parts,
  async (view, round: Round, host): Promise<GameResult> => {
    showPurse(host, view);
    const screen = await MainScreen.open(host, view, round.items);
    screen.hide(round.foundItems);
    screen.setCurrentItems(round.itemsToFind);
    screen.setTimeLeft(round.timeLeft, round.hintsCount);
    view.music.state = 'on';
    if (await checkTutorial(host, infoTutorial, 'Local')) {
      await host.attempt(showInfo(host));
      await skipTutorial(host, infoTutorial, 'Local');
    }
    if (!(await covered(host, (me) => begin(me, round)))) return 'ERROR';
    // What the round brings is seen when its coins fly.
    const release = host.own(host.get(wallet).hold());
    const play = new Play(host, view, screen, round);
    play.releaseCoins = () => void release();
    return play.run();
  },
  { back: false, showing: 'wholeScreen', assets: 'HO/MainScreen' },
);

/** Of this session, by their ids. */
export const openedRounds = perSession(() => new Set<string>());

async function searchIn(host: Host, round: Round | undefined): Promise<GameResult> {
  if (!round || round.items.length === 0) return 'ERROR';
  host.get(openedRounds).add(round.id);
  return (await host.show(RoundScreen, round)) ?? 'LEFT';
}
/** Plays the round that waits, or goes on with the one that has begun. */
async function playRound(host: Host): Promise<GameResult> {
  const coming = covered(host, async (me) => {
    await refreshStory(me);
    return getRound(me, true);
  });
  const round = await host.attempt(coming);
  const result = (await host.attempt(searchIn(host, round))) ?? 'ERROR';
  if (result === 'ERROR') await routeErrorPopup(host);
  return result;
}

const rounds = perSession((session) =>
  shared(session, async (me, { place }: Host) => {
    try {
      // Not in the life of whoever opens it: a round that has begun outlasts the feature's time.
      return await playRound(me.at(place));
    } finally {
      if (!session.ended) {
        session.publish(HiddenObject.played);
        session.start(async (me) => {
          await refreshStory(me); // the next one may have begun, and names its things itself
          await me.get(machineProgress).refresh();
        });
      }
    }
  }),
);
/** One round at a time, whoever opens it. It ends with the part of the screen where it is played. */
export const playMiniGame = (host: Host): Promise<GameResult | undefined> => host.get(rounds)(host);

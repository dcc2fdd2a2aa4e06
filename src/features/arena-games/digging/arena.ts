/*
 * Runs the garden screen, where a tap on a mound or a booster becomes a play on the server and its
 * answer is acted out. openArena loads board and tokens first, because the popup reads both as
 * soon as it opens. Taps on mounds and boosters meet in dig, which sends the play through move.
 * The callback given to onBoard draws a board state, while show plays a result in order: earth,
 * popups, payment, finished board. The board and token stores are the state that these steps
 * share.
 */
import { curves } from '../../../engine/actions/easing.ts';
import { Game } from '../../../engine/game/game.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { middleIn, playMusic, sound } from '../../../framework/motion/motion.ts';
import { busy, orTellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showBadge, showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label, progress, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf } from '../../../runtime/numbers.ts';
import { move as bring } from '../../../runtime/steps.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import {
  arenaTips,
  arenaVisit,
  boosterAmount,
  cellGrid,
  jackpotPanel,
  onBoard,
  putThing,
  type Season,
  seasonOver,
  showGameRules,
  showTokens,
  tellUnlessOver,
  totalTokens,
} from '../kit/api.ts';
import { mounds, showCollection } from './cells.ts';
import { hasCompletedItem, hasItem, hasJackpot, hasJourneySku, hasLuckyCharmTrigger } from './model.ts';
import { NightGarden } from './night.ts';
import { InactivePopup, WinPopup } from './popups.ts';
import { type BoardState, type Dig, digAt, digging, metaInfo, type PlayResult, rewardsOfCell } from './server.ts';
import { cellSize, columns, garden as theme, rows } from './theme.ts';

export const tutorialType = 'digging-dog';
const names = ['mini', 'minor', 'major', 'grand'] as const;

const rules = {
  assetId: 'digging_dog',
  title: 'digging_title',
  theme,
  rules: [
    ['DiggingDog/biscuit', 'digging_rule1'],
    ['DiggingDog/mound', 'digging_rule2'],
    ['DiggingDog/item-10', 'digging_rule3'],
  ],
} as const;

/**
 * Ends with OVER when the season runs out under the player, which openArena tells apart from the
 * close button's CLOSE.
 */
const Arena = popup(
  'DiggingDog/Arena/sceneDiggingDogArena@.object',
  {
    ...timerParts,
    timerButton: counted(button('timerBtn')),
    cells: holder('cells'),
    dogHolder: holder('dogHolder'),
    jackpots: holder('jackpots'),
    items: holder('items'),
    progressive: states('progressiveAnimation', 'Static', 'Animation'),
    cycle: progress('cycleProgress'),
    cycleText: label('cycleTxt'),
    biscuits: button('biscuitsBtn'),
    tokens: label('tokensTxt'),
    nextToken: progress('tokensProgress'),
    whistle: counted(button('whistleBtn')),
    whistles: holder('whistles'),
    detector: counted(button('detectorBtn')),
    detectors: holder('detectors'),
    bonus: counted(button('bonusBtn')),
    info: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, season: Season, host) => {
    playMusic(host, 'DiggingDog/music');
    const [tokens, board] = [host.get(digging.tokens), host.get(digging.board)];
    const tip = arenaTips(host, tokens);
    const grid = cellGrid(view.cells, { columns, rows }, cellSize);
    const garden = mounds(host, grid.cells);
    const jackpots = jackpotPanel(host, view.jackpots, names);
    showTimer(host, view, season.endsAt);
    host.start(() => showCollection(host, view.items));

    /** The dog sits in its kennel, upright on the edge of the bed, until it is called. Then it runs from mound to mound. */
    const home = () => ({ ...(host.get(Screen).isUpright ? { x: 323, y: -34 } : { x: -126, y: 176 }), scale: 0.7 });
    const dog = putThing(host, view.dogHolder, 'DiggingDog/dog', home());
    // A new screen size sends the dog back to its kennel, even from a mound, since the kennel's
    // place depends on whether the screen is upright.
    host.on(host.get(Game).resized, () => void Object.assign(dog, home()));
    // A leap in two halves: up to 46 above the midpoint, then down to 40 above the middle of the
    // mound. Longer ways take longer: at a distance of 100 each half lasts 60 + 28 = 88. The path
    // is worked out from where the dog is at the call, so build it just before it is animated.
    const runTo = (node: SceneNode) => {
      const { x, y } = middleIn(view.dogHolder, node);
      const way = Math.hypot(x - dog.x, y - dog.y);
      return [
        bring(dog, { x: (x + dog.x) / 2, y: (y + dog.y) / 2 - 46 }, 60 + way * 0.28, curves.out),
        bring(dog, { x, y: y - 40 }, 60 + way * 0.28, curves.in),
      ];
    };

    // Counts finished boards only, hence the minus one: on board 3 of 5 the bar stands at 2 of 5.
    const cycleValue = ({ cycle }: BoardState) => shareOf(cycle.currentBoard - 1, cycle.totalBoards);
    async function showCycleProgressAnimation(target: number): Promise<void> {
      // A former run leaves the state at Animation, so it passes through Static to make the second
      // setting a change again.
      view.progressive.state = 'Static';
      view.progressive.state = 'Animation';
      await host.animate(bring(view.cycle, { value: target }, 2000));
    }

    const move = onBoard(host, digging, (state) => {
      grid.layOut(state.board);
      garden.show(state.board.cells, state.detected);
      view.jackpots.visible = state.jackpots.length > 0; // not every server tells how large they are
      jackpots.show(state.jackpots);
      view.cycle.value = cycleValue(state);
      view.cycleText.text = words(host, 'digging_garden', state.cycle.currentBoard, state.cycle.totalBoards);
      // The button leads back to a night garden that is still open, so it shows only while the
      // state has one.
      view.bonus.visible = state.bonus !== undefined;
      showBadge(view.whistles, boosterAmount(state, 'WHISTLE'));
      showBadge(view.detectors, boosterAmount(state, 'DETECTOR'));
    });
    tokens.watch(host, (now) => showTokens(view, now));

    /** First what lay in the earth, then what it was good for. */
    const show = async (me: Host, result: PlayResult, pay: (from: SceneNode, skus: ReturnType<typeof rewardsOfCell>) => Promise<void>) => {
      await garden.dig(result.cells);
      // Rewards fly from the first cell found. A result without cells falls back to mound 0, and
      // to the dog only if there is no such mound.
      const from = garden.cells[result.cells[0]?.index ?? 0] ?? dog;
      host.start(() => jackpots.feed(from, result.jackpots ?? []));
      // The collection tiles watch metaInfo, so this refresh is what moves their counts. It runs
      // beside the rest and holds up nothing.
      if (result.cells.some(hasItem)) host.start(() => host.get(metaInfo).refresh());
      if (result.cells.some(hasLuckyCharmTrigger)) tip(from, 'digging_charm');
      // Only completed things, jackpots and journey rewards get a popup. The payment below covers
      // the rewards of all cells, these included.
      const things = result.cells
        .filter((cell) => hasCompletedItem(cell) || hasJackpot(cell) || hasJourneySku(cell))
        .flatMap(rewardsOfCell);
      if (things.length > 0) await me.show(WinPopup, { kind: 'things', skus: things });
      const found = result.cells.flatMap(rewardsOfCell);
      if (found.length > 0) await pay(from, found);
      if (!result.boardCompleted) return;
      const rewards = [...result.boardCompletionRewards, ...result.boardCycleCompletionRewards];
      await me.animate(sound('DiggingDog/won'));
      await me.show(WinPopup, { kind: 'board', skus: rewards });
      // Only the last board of a cycle brings cycle rewards. Its bar must be sent to 1 by hand,
      // because cycleValue stops one board short: board 5 of 5 gives 4 of 5.
      const isLast = result.boardCycleCompletionRewards.length > 0;
      await Promise.all([pay(dog, rewards), showCycleProgressAnimation(isLast ? 1 : cycleValue(board.value))]);
    };

    const dig = shared(host, async (me, kind: Dig, index: number) => {
      // An open night garden comes before any play by day: the tap opens it, and neither biscuit
      // nor booster is sent.
      if (board.value.bonus) return void (await me.show(NightGarden)); // they had left it
      // Boosters pass -1, which has no mound. Then target and arrives stay undefined, the dog does
      // not run, and the await below passes at once.
      const target = garden.cells[index];
      // Asked for tokens only, since isClosed is false for the -1 of a booster and would stop
      // every one of them.
      if (kind === 'TOKEN' && !garden.isClosed(index)) return;
      if (kind === 'TOKEN' && totalTokens(tokens.value) === 0) return tip(view.biscuits, 'digging_outOfBiscuits');
      // The run starts before the request, so the way there covers the wait for the server. The
      // mounds are opened only after both the answer and the dog have come.
      const arrives = target && me.animate(runTo(target));
      const played = move(digAt(kind, index), async (result, pay) => {
        await arrives;
        await show(me, result, pay);
      });
      await orTellFailure(me, played, tellUnlessOver(digging.id));
      // This dig may itself have opened a night garden, which then follows without another tap.
      if (board.value.bonus) await me.show(NightGarden);
    });
    garden.cells.forEach((cell, i) => host.on(cell.tapped, () => dig('TOKEN', i)));
    // The sound is waited for before the play is sent. Its name is the kind in small letters, so
    // WHISTLE plays DiggingDog/whistle; a new kind needs a sound named that way.
    const booster = (kind: 'WHISTLE' | 'DETECTOR', node: SceneNode) => async () => {
      if (boosterAmount(board.value, kind) === 0) return tip(node, 'digging_noBooster');
      await host.animate(sound(`DiggingDog/${kind.toLowerCase()}`));
      await dig(kind, -1);
    };
    host.on(view.whistle.tapped, booster('WHISTLE', view.whistle));
    host.on(view.detector.tapped, booster('DETECTOR', view.detector));
    host.on(view.biscuits.tapped, () => tip(view.biscuits, 'digging_moreBiscuits'));
    host.on(view.timerButton.tapped, () => tip(view.timer, 'digging_timer'));
    host.on(view.info.tapped, () => showGameRules(host, rules));
    host.on(view.bonus.tapped, () => host.show(NightGarden));
    // Started beside the popup's own course, so that neither night garden nor tutorial delays the
    // wait for the season's end below. The tutorial comes after the night garden has closed.
    host.start(async (me) => {
      if (board.value.bonus) await me.show(NightGarden); // they had left it
      await tutorial(me, tutorialType, 'Remote', [
        { text: words(me, 'digging_tutorial'), highlight: ['cells'], finger: 'cell_7', fingerPosition: 'Center' },
        { text: words(me, 'digging_tutorialItems'), highlight: ['items'] },
      ]);
    });

    await seasonOver(host, season, digging.id);
    return 'OVER' as const;
  },
  { showing: { snapshot: true } },
);

/** Opens the garden in front of lobby or machine. */
export const openArena = arenaVisit(
  digging.id,
  async (host, season) => {
    const loaded = await busy(host, (me) => Promise.all([me.ask(digging.board), me.ask(digging.tokens)]));
    if (!loaded) return; // the player has read why
    // Closing by hand ends the visit quietly; only a season that ended meanwhile is explained.
    if ((await host.show(Arena, season)) === 'OVER') await host.show(InactivePopup);
  },
  (host) => host.show(InactivePopup),
);

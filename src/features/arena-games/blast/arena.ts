import type { SceneNode } from '../../../engine/nodes/node.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { playMusic, sound } from '../../../framework/motion/motion.ts';
import { busy, tellFailure } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { Screen } from '../../../framework/screen/screen.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { button, closes, counted, holder, label, progress, states } from '../../../framework/views/view.ts';
import { PersonalOffers } from '../../../offers/personal-offers/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Ended } from '../../../runtime/life.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { wait } from '../../../runtime/steps.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import {
  arenaTips,
  arenaVisit,
  boosterAmount,
  jackpotPanel,
  onBoard,
  type Season,
  seasonOf,
  seasonOver,
  showGameRules,
  showTokens,
  totalTokens,
} from '../kit/api.ts';
import { iceBlocks } from './blocks.ts';
import { boosterButton, boosterFlight } from './boosters.ts';
import { assetGroup } from './layouts.ts';
import { nextBoard } from './model.ts';
import { learnSuperBoom } from './onboarding.ts';
import { celebrate, InactivePopup, WelcomePopup } from './popups.ts';
import { type ArenaState, blastAt, blastGame, type Booster, boosters, type PlayResult } from './server.ts';
import { ice } from './theme.ts';

export const tutorialType = 'blast';
export const jackpotNames = ['mini', 'minor', 'major', 'grand'] as const;
const turnMs = 3000;

/** Each run of the event has its own; the first visit begins with a welcome. */
export const ConfigIdHolder = saved({ BlastFeatureConfigId: text });

const rules = {
  assetId: assetGroup,
  title: 'blast_title',
  theme: ice,
  rules: [
    ['Blast/bomb', 'blast_rule1'],
    ['Blast/block', 'blast_rule2'],
    ['Blast/rocket-up', 'blast_rule3'],
  ],
} as const;

/** Whether a move was refused because the operators have ended the event. If not, the player reads of the failure. */
export async function isOverAfter(host: Host, error: unknown): Promise<boolean> {
  const session = host.get(Session);
  if (!(await seasonOf(session, blastGame.id))) return true;
  if (error instanceof Ended) throw error; // the player has gone
  host.report(error);
  await tellFailure(host, error);
  return false;
}

const Arena = popup(
  'Blast/Arena/sceneBlastArena@.object',
  {
    ...timerParts,
    timerButton: counted(button('timerBtn')),
    logo: holder('logoContainer'),
    title: label('titleTxt'),
    cells: holder('cells'),
    wall: states('wall', 'still', 'shakes'),
    penguin: states('penguin', 'waits', 'jumps', 'cheers'),
    plunger: states('plunger', 'up', 'down'),
    jackpots: holder('jackpots'),
    cycle: label('cycleTxt'),
    rewards: states('rewardContainer', 'BoardRewardStatic', 'CycleRewardStatic', 'cycleRewardToBoardReward', 'boardRewardToCycleReward'),
    boardReward: holder('boardReward'),
    cycleReward: holder('cycleReward'),
    pickABoom: holder('pickABoom'),
    superBoom: holder('superBoom'),
    bombs: button('bombsBtn'),
    tokens: label('tokensTxt'),
    nextToken: progress('tokensProgress'),
    offer: counted(button('offerBtn')),
    info: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, { season, isInCanvas }: { readonly season: Season; readonly isInCanvas: boolean }, host) => {
    const { flights } = host.get(Screen);
    const [tokens, board] = [host.get(blastGame.tokens), host.get(blastGame.board)];
    const tip = arenaTips(host, tokens);

    view.close.visible = !isInCanvas;
    if (!isInCanvas) playMusic(host, 'Blast/music');
    host.start(() => bindImage(host, { assetId: assetGroup, assetName: 'logo' }, view.logo));
    host.start(() => bindText(host, { assetId: assetGroup, assetName: 'blastGameTitle' }, view.title));
    showTimer(host, view, season.endsAt);

    const blocks = iceBlocks(host, view.cells);
    const jackpots = jackpotPanel(host, view.jackpots, jackpotNames);
    const showPrize = (into: SceneNode, [first]: readonly Sku[]) => {
      for (const part of into.children) part.visible = first !== undefined; // the prize itself comes and goes by turns
      const owner = { icon: into.find('prizeIcon')!, caption: into.findAs(TextNode, 'prizeTxt') };
      if (first) host.start(() => showReward(host, owner, first, { isShort: true }));
    };
    host.start(async (me) => {
      view.rewards.state = 'BoardRewardStatic';
      view.rewards.state = 'CycleRewardStatic';
      for (let turn = 0; ; turn++) {
        await me.delay(turnMs);
        view.rewards.state = turn % 2 === 0 ? 'cycleRewardToBoardReward' : 'boardRewardToCycleReward';
      }
    });

    const updateCycleProgress = (current: number, total: number) => void (view.cycle.text = words(host, 'blast_board', current, total));
    const buttons = new Map<Booster, Awaited<ReturnType<typeof boosterButton>>>();
    const showBoosters = (state: ArenaState) => {
      for (const [booster, { show }] of buttons)
        host.start(() => show({ available: blocks.closed().length > 0, amount: boosterAmount(state, booster) }));
    };
    const move = onBoard(host, blastGame, (state) =>
      host.start(async () => {
        await blocks.show(state);
        view.jackpots.visible = state.jackpots.length > 0; // not every server tells how large they are
        jackpots.show(state.jackpots);
        updateCycleProgress(state.cycle.currentBoard, state.cycle.totalBoards);
        showPrize(view.boardReward, state.board.boardCompletionRewards);
        showPrize(view.cycleReward, state.cycle.completionRewards);
        showBoosters(state);
      }),
    );
    tokens.watch(host, (now) => showTokens(view, now));

    const show = async (me: Host, how: 'TOKEN' | Booster, { cells, ...result }: PlayResult) => {
      const from = buttons.get(how as Booster)?.icon;
      const open = async (cell: PlayResult['cells'][number]) => {
        if (from && blocks.nodes[cell.index]) await boosterFlight(me, flights, from, blocks.nodes[cell.index]!);
        view.wall.state = 'shakes';
        await blocks.reveal(cell);
      };
      await Promise.all(cells.map((cell, i) => me.delay(i * 140).then(() => open(cell))));
      const last = blocks.nodes[cells.at(-1)?.index ?? 0] ?? view.cells;
      host.start(() => jackpots.feed(last, result.jackpots ?? []));
      return last;
    };

    /** The penguin jumps onto the plunger, and the ice bursts. */
    const blast = shared(host, async (me, how: 'TOKEN' | Booster, index: number) => {
      if (how === 'TOKEN' && !blocks.closed().includes(index)) return;
      if (how === 'TOKEN' && totalTokens(tokens.value) === 0) return tip(view.bombs, 'blast_outOfBombs');
      const { cycle } = board.value;
      view.penguin.state = 'jumps';
      const jump = me.animate(sound('Blast/fuse'), wait(330), () => void (view.plunger.state = 'down'), wait(90));
      const played = await move(blastAt(how, index), async (result, pay) => {
        await jump;
        const last = await show(me, how, result);
        if (result.boardCompleted) {
          view.penguin.state = 'cheers';
          updateCycleProgress(nextBoard(cycle), cycle.totalBoards);
        }
        await celebrate(me, result, last, pay);
      })
        .catch(async (error: unknown) => {
          await jump;
          await isOverAfter(me, error);
        })
        .finally(() => {
          view.plunger.state = 'up';
          view.penguin.state = 'waits';
        });
      if (played) await learnSuperBoom(me, played);
    });
    host.on(blocks.tapped, (index) => blast('TOKEN', index));
    for (const booster of boosters) {
      const into = booster === 'PICK_A_BOOM' ? view.pickABoom : view.superBoom;
      buttons.set(booster, await boosterButton(host, into, booster, () => blast(booster, -1)));
    }
    showBoosters(board.value);

    host.on(view.bombs.tapped, () => tip(view.bombs, 'blast_moreBombs'));
    host.on(view.timerButton.tapped, () => tip(view.timer, 'blast_timer'));
    host.on(view.info.tapped, () => showGameRules(host, rules));
    host.on(view.offer.tapped, async () => {
      const offer = { triggerType: 'BLAST_OFFER_INSIDE_GAME_BOARD', showImmediately: true } as const;
      if ((await host.ask(PersonalOffers.triggerAndShow, offer)).is === 'notShown') tip(view.offer, 'blast_moreBombs');
    });
    host.start((me) =>
      tutorial(me, tutorialType, 'Remote', [
        { text: words(me, 'blast_tutorial'), highlight: ['cells'], finger: 'cell_4', fingerPosition: 'Center' },
        { text: words(me, 'blast_tutorialBoard'), highlight: ['rewardContainer'] },
      ]),
    );

    await seasonOver(host, season, blastGame.id);
    return 'OVER' as const;
  },
  { showing: 'snapshotBack' },
);

/** Opens the glacier in front of lobby or machine, or in the expanded canvas beside the reels. */
export const openArena = arenaVisit(
  blastGame.id,
  async (host, season, isInCanvas: boolean) => {
    const loaded = await busy(host, (me) => Promise.all([me.ask(blastGame.board), me.ask(blastGame.tokens)]));
    if (!loaded) return; // the player has read why
    const seen = host.get(ConfigIdHolder);
    if (seen.BlastFeatureConfigId !== season.configId) {
      seen.BlastFeatureConfigId = season.configId;
      if (!isInCanvas) await host.show(WelcomePopup);
    }
    const question = isInCanvas ? Arena.with({ showing: 'empty' }) : Arena;
    if ((await host.show(question, { season, isInCanvas })) === 'OVER') await host.show(InactivePopup);
  },
  (host) => host.show(InactivePopup),
);

import { popup } from '../../../framework/popups/popup.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { holder, label, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { QuestGacha } from '../quest-gacha/api.ts';
import { machineAt, type QuestIsland, type QuestMachine, type QuestState, waitingReward } from './model.ts';
import { type Answer, collectQuestIslandReward, collectQuestMachineReward, loadQuestState, quest } from './state.ts';
import { chestOf } from './theme.ts';
import type { QuestVisit } from './visit.ts';

const log = logger('QuestRewards', Category.FEATURE);

const autoCollectMs = 5000;
const finalWinMs = 2500;

/** Shows what was won, and collects it with the tap or by itself. Fails where the server doesn't pay. */
async function takePrizes(host: Host, skuLayout: readonly Sku[], collect: (me: Host) => Promise<void>): Promise<boolean> {
  if (skuLayout.length === 0) return collect(host).then(() => true);
  return showWinningPopup(host, {
    subTitle: { image: { assetId: 'quest_common', assetName: 'win_popup_header' } },
    skuLayout,
    collectBtn: { content: words(host, 'quest_collect'), clicked: collect, autoCollect: { duration: autoCollectMs } },
  });
}

/** Plays what is left of the mini game that was won with a machine. Who leaves it has fewer picks. */
export async function playMiniGame(host: Host, { miniGame }: QuestMachine): Promise<void> {
  if (!miniGame) return;
  await host.ask(QuestGacha.play, miniGame);
  await loadQuestState(host, true);
}

/** Where the answer is lost, or says nothing of it, only the quest itself tells whether the reward has been paid. */
async function untilPaid(host: Host, collecting: Promise<Answer>, isPaid: (now: QuestState) => boolean): Promise<void> {
  const [answer] = await Promise.allSettled([collecting]);
  if (answer.status === 'fulfilled' && answer.value.quest) return;
  const now = await host.ask(quest);
  if (now && isPaid(now)) return;
  throw answer.status === 'rejected' ? answer.reason : new Unreachable('The quest reward has not been paid');
}

async function showQuestMachineReward(host: Host, { iteration }: QuestState, island: QuestIsland, machine: QuestMachine) {
  const place = { islandIndex: island.index, machineIndex: machine.index };
  const isPaid = (now: QuestState) => machineAt(now, place)?.isCollected ?? false;
  const collect = (me: Host) => untilPaid(me, me.ask(collectQuestMachineReward, { iteration, ...place }), isPaid);
  const { skus, miniGamePicks: picks } = machine.reward;
  const prizes = picks > 0 ? [...skus, skuOf(SkuId.QUEST_MINI_GAME_PICK, picks)] : skus;
  const isCollected = await takePrizes(host, prizes, collect);
  const state = isCollected ? await loadQuestState(host) : undefined;
  const collected = state && machineAt(state, place);
  if (collected) await playMiniGame(host, collected);
  return isCollected;
}

const FinalWin = popup(
  'quest_arena_final_win/sceneFinalWin@.object',
  { chest: states('winChest', 'closed', 'open'), closed: holder('chestClosed'), open: holder('chestOpenHolder'), line: label('winLine') },
  async (view, { difficulty, index }: QuestIsland, host) => {
    view.line.text = words(host, 'quest_islandWonLine', index + 1);
    const pictures = { closed: view.closed, open: view.open };
    for (const [look, into] of Object.entries(pictures))
      host.start((me) => bindImage(me, `quest_arena_final_win/${look}-${chestOf[difficulty]}`, into));
    host.start(async (me) => {
      await me.delay(finalWinMs / 4);
      view.chest.state = 'open';
    });
    await host.delay(finalWinMs);
    return 'DONE' as const;
  },
  { assets: 'quest_arena_final_win', showing: 'empty' },
);
FinalWin.example = { index: 0, difficulty: 'EASY', status: 'COMPLETED', machines: [], reward: { skus: [] } };

/** The island is won: its chest opens, and then its prizes are collected. */
async function showQuestIslandReward(host: Host, { iteration }: QuestState, island: QuestIsland): Promise<boolean> {
  await host.show(FinalWin, island);
  const isPaid = ({ islands }: QuestState) => islands.some(({ index, status }) => index === island.index && status === 'COLLECTED');
  const collect = (me: Host) => untilPaid(me, me.ask(collectQuestIslandReward, { iteration, islandIndex: island.index }), isPaid);
  return takePrizes(host, island.reward.skus, collect);
}

/** Hands out all that waits, one after the other. What the server doesn't pay now waits for the next visit. */
export async function collectWaitingRewards(host: Host, { justCompletedMachine }: QuestVisit): Promise<void> {
  try {
    for (;;) {
      const state = await loadQuestState(host);
      const next = state && waitingReward(state);
      if (!next) return;
      const { island, machine } = next;
      const show = machine ? showQuestMachineReward(host, state, island, machine) : showQuestIslandReward(host, state, island);
      if (!(await show)) return;
      if (machine) justCompletedMachine.emit({ islandIndex: island.index, machineIndex: machine.index });
    }
  } catch (error) {
    if (host.ended) throw error;
    log.warn('A quest reward may wait for the next visit', error); // the player has been told
    await loadQuestState(host, true); // only the server knows what it has paid
  }
}

import type { SceneNode } from '../../../engine/nodes/node.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, closes, counted, holder, label, sceneView } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { showReward, type Sku } from '../../../store/rewards/api.ts';
import type { QuestIsland, QuestState } from './model.ts';
import { activateQuestIsland, questRewardsByDifficulty } from './state.ts';

const DifficultySkus = sceneView('GlimQuestV3/Popups/Difficulty/sceneSKUsHolder.object', { skuLayout: holder('skuHolderLayout') });
const DifficultySku = sceneView('GlimQuestV3/Popups/Difficulty/sceneSku.object', {
  icon: holder('skuHolder'),
  caption: label('amountTxt'),
});

/** The reward items of one difficulty, each with its amount. */
async function listSkus(host: Host, into: SceneNode, skus: readonly Sku[]): Promise<void> {
  const { skuLayout } = await build(host, DifficultySkus, into);
  rows(host, skuLayout, DifficultySku, (view, { sku }: { id: number; sku: Sku }, me) => showReward(me, view, sku)).show(
    skus.map((sku, id) => ({ id, sku })),
  );
}

const DifficultyPopup = popup(
  'GlimQuestV3/Popups/Difficulty/sceneDifficulty@.object',
  {
    easy: counted(closes('easyBtn', 'EASY')),
    medium: counted(closes('mediumBtn', 'MEDIUM')),
    hard: counted(closes('hardBtn', 'HARD')),
    EASY: holder('skusEASY'),
    MEDIUM: holder('skusMEDIUM'),
    HARD: holder('skusHARD'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, { index }: Pick<QuestIsland, 'index'>, host) => {
    host.start(async () => {
      for (const { difficulty, skus } of (await questRewardsByDifficulty(host, index)) ?? [])
        if (difficulty !== 'UNKNOWN') await listSkus(host, view[difficulty], skus);
    });
  },
  { showing: { replaces: true } },
);
DifficultyPopup.example = { index: 0 };

/** Lets the player choose, and sets sail. Gives nothing when they don't, or the server says no. */
export async function chooseDifficulty(host: Host, { index: islandIndex }: QuestIsland): Promise<QuestState | undefined> {
  const difficulty = await host.show(DifficultyPopup, { index: islandIndex });
  if (!difficulty || difficulty === 'CLOSE') return undefined;
  return busy(host, async (me) => {
    const state = await activateQuestIsland(me, { islandIndex, difficulty });
    if (!state) throw new Error(`Island ${islandIndex} could not be activated`);
    return state;
  });
}

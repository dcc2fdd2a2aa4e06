/** The prize for the whole house, and how far the player is from it. */

import { boxStates } from '../../../framework/look/box.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, holder, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { play } from '../../../runtime/steps.ts';
import { words } from '../../../runtime/words.ts';
import { collectQuest } from './rewards.ts';
import { roomArt, showPreview } from './room-art.ts';
import { isActive, isCompleted, longNumber } from './rules.ts';
import { getScapesQuestBonusId, scapesState } from './state.ts';

const Bundle = sceneView('Scapes/QuestPage/sceneQuestBundle.object', {
  look: states('questBundle', 'ahead', 'active', 'completed'),
  name: label('bundleTxt'),
  coins: label('coinsTxt'),
  picture: picture('bundleHolder', 'fit'),
});

interface BundleData {
  readonly id: number;
  readonly coinsReward: number;
  readonly assetId: string;
}

const QuestPage = popup(
  'Scapes/QuestPage/sceneQuestPage@.object',
  {
    bundles: holder('bundles'),
    box: states('box', ...boxStates),
    open: counted(button('openBoxBtn')),
    line: label('questTxt'),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, _: void, host) => {
    const now = host.get(scapesState).value!;
    const bundles = rows(host, view.bundles, Bundle, async (item, { id, coinsReward, assetId }: BundleData, me) => {
      const isDone = isCompleted(now, id);
      item.look.state = isDone ? 'completed' : isActive(now, id) ? 'active' : 'ahead';
      item.coins.text = longNumber(coinsReward);
      item.name.text = (await roomArt(me, now, id)).title;
      await showPreview(me, item.picture, { id, assetId });
    });
    bundles.show(now.roomsPreview.map(({ coinsReward, assetId }, id) => ({ id, coinsReward, assetId })));
    const left = now.roomsPreview.filter((_, id) => !isCompleted(now, id)).length;
    const showBox = (isWon: boolean) => {
      view.box.state = isWon ? 'waits' : left > 0 ? 'closed' : 'opened';
      view.open.visible = isWon;
      view.line.text = isWon
        ? words(host, 'scapes_questWon')
        : left > 0
          ? words(host, 'scapes_questAhead', left)
          : words(host, 'scapes_questPaid');
    };
    for (;;) {
      showBox((await host.attempt(getScapesQuestBonusId(host))) !== undefined);
      await host.next(view.open.tapped);
      await host.animate(play(view.box, 'opens'));
      await host.attempt(collectQuest(host)); // what could not be had now waits in the chest
    }
  },
  { assets: 'Scapes/QuestPage' },
);
export const openQuestPage = (host: Host): Promise<unknown> => host.show(QuestPage);

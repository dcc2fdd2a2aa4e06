import { popup } from '../../../framework/popups/popup.ts';
import { bindImage, bindText } from '../../../framework/views/dynamic-art.ts';
import { rows } from '../../../framework/views/rows.ts';
import { closes, label, list, picture, sceneView } from '../../../framework/views/view.ts';
import { words } from '../../../runtime/words.ts';
import { innerCircleTriggers, xHuntAssetIds } from './assets.ts';
import type { XHuntChaseState } from './model.ts';

const TriggerRow = sceneView('XHunt/Triggers/sceneTrigger.object', {
  icon: picture('triggerIcon', 'fit'),
  text: label('triggerTxt'),
  steps: label('triggerStepsTxt'),
});

/** Tells how the player gets ahead. */
export const TriggersPopup = popup(
  'XHunt/Triggers/sceneTriggers@.object',
  { triggers: list('triggers'), ok: closes('okBtn', 'OK'), close: closes('closeBtn', 'OK') },
  async (view, { assetKey, triggers }: Pick<XHuntChaseState, 'assetKey' | 'triggers'>, host) => {
    const extra = await innerCircleTriggers(host, xHuntAssetIds.innerCircleTriggers(assetKey));
    const assetId = xHuntAssetIds.triggers(assetKey);
    const shown = rows(host, view.triggers, TriggerRow, async (row, { id, steps }: { readonly id: string; readonly steps: number }, me) => {
      row.steps.text = steps > 0 ? `+${steps}` : '';
      row.text.text = words(me, `xhunt_trigger_${id}`);
      await Promise.all([
        bindImage(me, { assetId, assetName: `${id}_icon` }, row.icon),
        bindText(me, { assetId, assetName: `${id}_text` }, (key) => (row.text.text = words(me, key))),
      ]);
    });
    shown.show([...triggers.map(({ triggerId: id, steps }) => ({ id, steps })), ...extra.map((id) => ({ id, steps: 0 }))]);
  },
  { assets: 'xhunt_arena' },
);

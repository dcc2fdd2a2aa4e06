/** Tells above the bonus button how far the globe has filled. */

import { holdNotices } from '../../framework/screen/hold-notices.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { build, holder, label, sceneView, touch } from '../../framework/views/view.ts';
import { showFadeForLotto } from '../../lobby/api.ts';
import type { Host } from '../../runtime/host.ts';
import { int } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import { after } from '../../runtime/signal.ts';
import { plural } from '../../runtime/words.ts';
import { daysToLotto, timeBonusInfo } from '../../store/time-bonuses/api.ts';

const Notes = saved({ LottoSoonDays: int });

const Soon = sceneView('LottoBonus/Soon/sceneLottoSoon.object', { days: label('soonTxt'), balls: holder('days') });

const shownMs = 6000;

/** Once for each day that has been added. */
export async function showLottoSoon(host: Host): Promise<void> {
  const { value } = host.get(timeBonusInfo);
  const [left, { requiredNumberOfDays }] = [daysToLotto(value), value.lottoBonus];
  const done = requiredNumberOfDays - left;
  const notes = host.get(Notes);
  if (done <= 0 || notes.LottoSoonDays === done) return;
  await interrupt(host, { rank: 'news' }, async (me) => {
    if (notes.LottoSoonDays === done) return; // it has been told while this one waited
    notes.LottoSoonDays = done;
    holdNotices(me);
    showFadeForLotto(me);
    const view = await build(me, Soon);
    view.days.text = plural(me, 'plural_lottoSoon_{0}', left);
    view.balls.children.forEach((ball, i) => {
      ball.visible = i < requiredNumberOfDays;
      ball.state = i < done ? 'done' : 'open';
    });
    await me.choice({ touch, late: after(shownMs) });
  });
}

import { build, button, counted, label, sceneView, states } from '../../../framework/view.ts';
import { showToast } from '../../../lobby/notifications/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { commas, words } from '../../../runtime/words.ts';
import { GiftsChanged } from '../gifts/api.ts';

const Notice = sceneView('InboxIcon/sceneGiftNotice.object', {
  toast: states('toast', 'show', 'hide'),
  title: label('noticeTitleTxt'),
  line: label('noticeLineTxt'),
  open: counted(button('noticeBtn')),
});

/** Tells who has just given something. A tap leads to it. */
export function giftNotices(host: Host, open: (host: Host) => Promise<unknown>): void {
  host.on(GiftsChanged, async ({ sender, quantity }) => {
    if (!sender) return;
    const isTapped = await showToast(host, async (me, into) => {
      const view = await build(me, Notice, into);
      view.title.text = sender;
      view.line.text = quantity > 0 ? words(me, 'line1SentYouCoinsTextFormat', commas(quantity)) : words(me, 'inbox_sentMystery');
      return view;
    });
    if (isTapped) await open(host);
  });
}

/** For players with a mouse, who can't push the hall. */

import { rows } from '../../framework/views/rows.ts';
import { button, holder, label, sceneView, slider, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { bottomPlaceholder } from '../bottom-bar/api.ts';
import type { Table } from './games-table.ts';

export const webParts = {
  scrollBar: holder('scroll_bar_web'),
  knob: slider('scroll_bar'),
  scrollBack: states('leftArrowScroll', 'leftArrowScroll_Up', 'leftArrowScroll_Dis'),
  scrollOn: states('rightArrowScroll', 'rightArrowScroll_Up', 'rightArrowScroll_Dis'),
  leftArrow: holder('LeftArrow'),
  rightArrow: holder('RightArrow'),
  first: button('startBtn'),
  previous: button('prevtBtn'),
  next: button('nextBtn'),
  last: button('finishBtn'),
  pageBefore: label('pageTxtL'),
  pageAfter: label('pageTxtR'),
  dots: holder('IndicatorContainerArena'),
};
type WebView = View<typeof webParts>;

const Dot = sceneView('Lobby/sceneNavigationDot.object', { open: button('dotBtn'), dot: states('dot', 'off', 'on') });

const turnBy = (table: Table, pages: number) => () => void table.scrollTo({ page: table.page + pages });

export function scrollBar(host: Host, table: Table, { scrollBar, knob, scrollBack, scrollOn }: WebView): void {
  const { list } = table;
  const panel = host.get(bottomPlaceholder).state;
  const show = () => {
    scrollBar.visible = list.end > 0 && panel.value === 'HIDDEN';
    knob.value = list.scroll / (list.end || 1);
    const [canGoBack, canGoOn] = [list.scroll > 0, list.scroll < list.end];
    if (scrollBack.enabled !== canGoBack) scrollBack.state = canGoBack ? 'leftArrowScroll_Up' : 'leftArrowScroll_Dis';
    if (scrollOn.enabled !== canGoOn) scrollOn.state = canGoOn ? 'rightArrowScroll_Up' : 'rightArrowScroll_Dis';
    scrollBack.enabled = canGoBack;
    scrollOn.enabled = canGoOn;
  };
  for (const changes of [list.scrolled, list.ranged, table.changed]) host.on(changes, show);
  host.on(panel.changed, show);
  show();
  host.on(knob.changed, (part) => (list.scroll = part * list.end));
  host.on(scrollBack.tapped, turnBy(table, -1));
  host.on(scrollOn.tapped, turnBy(table, 1));
}

export function pageArrows(host: Host, table: Table, view: WebView): void {
  const dots = rows(host, view.dots, Dot, ({ dot }, { isOn }: { id: number; isOn: boolean }) => (dot.state = isOn ? 'on' : 'off'));
  const panel = host.get(bottomPlaceholder).state;
  let shown = '';
  const show = () => {
    const { page, pages } = table;
    if (shown === (shown = `${page}/${pages.length}/${panel.value}`)) return;
    const isFree = (view.dots.visible = panel.value === 'HIDDEN');
    dots.show(pages.map((_, id) => ({ id, isOn: id === page })));
    view.leftArrow.visible = isFree && page > 0;
    view.rightArrow.visible = isFree && pages.length > 1;
    view.next.enabled = view.last.enabled = page < pages.length - 1;
    view.pageBefore.text = String(page);
    view.pageAfter.text = view.next.enabled ? String(page + 2) : '';
  };
  for (const changes of [table.list.ranged, table.list.scrollFinished, table.changed]) host.on(changes, show);
  panel.watch(host, show);
  host.on(dots.tapped, ([, { id }]) => void table.scrollTo({ page: id }));
  host.on(view.first.tapped, turnBy(table, -Infinity));
  host.on(view.previous.tapped, turnBy(table, -1));
  host.on(view.next.tapped, turnBy(table, 1));
  host.on(view.last.tapped, turnBy(table, Infinity));
}

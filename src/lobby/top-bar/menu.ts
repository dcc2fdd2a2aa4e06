import { Game } from '../../engine/game/game.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { back, build, button, holder, label, rows, sceneView, sprite, states } from '../../framework/view.ts';
import { event, IEventBusService, topic } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { play } from '../../runtime/steps.ts';
import { commas, words } from '../../runtime/words.ts';
import { Contributions } from '../contributions.ts';

/** A line of the menu in the upper bar. */
export interface MenuItem {
  readonly id: string;
  /** A white mark, such as `mail`. */
  readonly icon: string;
  /** The key of its name. */
  readonly caption: string;
  /** How many things wait there. */
  readonly badge?: number;
  /** The player should look there, though there is nothing to count. */
  readonly isCalling?: boolean;
  readonly open: (host: Host) => unknown;
}

export const Menu = topic('GB.Menu', { opened: event('MenuOpened'), closed: event('MenuClosed') });

export const menu = perSession(() => new Contributions<MenuItem>());

/** What waits behind the menu button. */
const waiting = (items: readonly MenuItem[]) =>
  items.reduce((sum, { badge = 0, isCalling }) => sum + (badge || Number(isCalling ?? false)), 0);

const MenuView = sceneView('TopPanel/sceneMenu.object', {
  outside: button('outsideBtn'),
  panel: states('panel', 'show', 'hide'),
  items: holder('items'),
});
const ItemView = sceneView('TopPanel/sceneMenuItem.object', {
  item: button('itemBtn'),
  icon: sprite('icon'),
  caption: label('captionTxt'),
  badge: holder('badge'),
  badgeNumber: label('badgeTxt'),
});

/** Opens the menu until the player has chosen, or taps elsewhere. */
const openMenu = (host: Host): Promise<unknown> =>
  host.run(async (me) => {
    const { content } = me.get(Game);
    const bus = me.get(IEventBusService);
    me.publish(Menu.opened);
    me.own(() => bus.publish(Menu.closed, undefined, me)); // also when the scope around it is ending
    const view = await build(me, MenuView);
    const shown = rows(me, view.items, ItemView, (row, { icon, caption, badge = 0, isCalling }: MenuItem) => {
      row.icon.shown = content.picture(`ui/icon-${icon}`);
      row.caption.text = words(me, caption);
      row.badge.visible = badge > 0 || isCalling === true;
      row.badgeNumber.text = badge > 0 ? commas(badge) : '!';
    });
    const known = me.get(menu);
    me.on(known.changed, () => shown.show(known.all)); // features that start later bring their lines
    shown.show(known.all);
    const [what, chosen] = await me.choice({ item: shown.tapped, outside: view.outside.tapped, back });
    if (what === 'item') host.start((flow) => Promise.resolve(chosen[1].open(flow)));
    await me.animate(play(view.panel, 'hide'));
  });

interface MenuButton {
  readonly menu: SceneNode;
  readonly menuBadge: SceneNode;
  readonly menuNumber: { text: string };
}
/** The menu has a button as long as there is something in it. */
export function menuButton(host: Host, view: MenuButton): void {
  const known = host.get(menu);
  const show = () => {
    view.menu.visible = known.all.length > 0;
    const number = waiting(known.all);
    view.menuBadge.visible = number > 0;
    view.menuNumber.text = number > 999 ? '999+' : String(number);
  };
  host.on(known.changed, show);
  show();
  host.on(view.menu.tapped, () => openMenu(host));
}

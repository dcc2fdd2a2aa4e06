import type { SceneNode } from '../../engine/nodes/node.ts';
import { Purse } from '../../framework/coins.ts';
import { offer } from '../../framework/outlets.ts';
import { build, button, holder, label, progress, sceneView, states } from '../../framework/view.ts';
import type { Host } from '../../runtime/host.ts';
import { wallet } from '../../runtime/wallet.ts';
import { commas } from '../../runtime/words.ts';
import { TopButtonOutlet, TopPurseOutlet } from '../api.ts';
import { RollingNumber } from '../../framework/rolling-number.ts';
import { menuButton } from './menu.ts';

const TopPanel = sceneView('TopPanel/scenePanel@.object', {
  ground: holder('ground'),
  coin: holder('coinIcon'),
  coins: label('coinsTxt'),
  star: states('levelStar', 'up'),
  level: label('levelTxt'),
  progress: progress('levelProgress'),
  part: label('levelPartTxt'),
  purses: holder('purses'),
  buttons: holder('buttons'),
  home: button('homeBtn'),
  menu: button('menuBtn'),
  menuBadge: holder('menuBadge'),
  menuNumber: label('menuBadgeTxt'),
});

/** The player's coins and level. `leave` is what the home button does; in the lobby there is none. */
export async function topPanel(host: Host, into: SceneNode, leave?: () => void): Promise<void> {
  const view = await build(host, TopPanel, into);
  view.home.visible = leave !== undefined;
  view.ground.visible = leave === undefined; // machines have their own, in the colours of their world
  if (leave) host.on(view.home.tapped, leave);
  menuButton(host, view);
  offer(host, Purse, view.coin);
  offer(host, TopPurseOutlet, view.purses);
  offer(host, TopButtonOutlet, view.buttons);

  const { shown, status } = host.get(wallet);
  const coins = new RollingNumber(view.coins, shown, (now) => (view.coins.text = commas(Math.round(now))));
  // Levels and the part of the next one, in one number: it runs on to the end of the bar before it begins anew.
  const level = new RollingNumber(view.progress, status.level + status.progress, (now) => {
    const reached = Math.floor(now + 1e-6);
    view.progress.value = now - reached;
    view.part.text = `${Math.floor((now - reached) * 100)}%`;
    if (view.level.text !== String(reached)) view.level.text = String(reached);
  });
  host.on(host.get(wallet).changed, ({ level: reached, progress }) => {
    if (reached > Math.floor(level.goal)) view.star.state = 'up';
    level.goal = reached + progress;
    coins.goal = host.get(wallet).shown;
  });
}

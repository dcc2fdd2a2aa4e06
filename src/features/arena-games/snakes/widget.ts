import { showBadge } from '../../../framework/views/kit-views.ts';
import { build, button, counted, holder, label, progress, sceneView } from '../../../framework/views/view.ts';
import { type Content, showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { leftPanel } from '../../../machine/left-side-bar/api.ts';
import { isSidePanelActive } from '../../../machine/side-panel/api.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { shareOf, wholePercent } from '../../../runtime/numbers.ts';
import { mapped } from '../../../runtime/observable.ts';
import { move } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { openBoard } from './entrance.ts';
import { challenge, log } from './game.ts';
import { progressBar } from './progress-bar.ts';
import { logo, palace } from './theme.ts';

const FeatureIcon = sceneView('SnlGame/FeatureWidget/sceneFeatureIcon.object', { symbol: holder('symbolContainer') });
const DiceRoll = sceneView('SnlGame/FeatureWidget/sceneDiceRoll.object', { icon: holder('diceRollIcon') });
const UserState = sceneView('SnlGame/FeatureWidget/sceneUserState.object', {
  open: counted(button('boardBtn')),
  bar: progress('progressBar'),
  share: label('progressTxt'),
  dice: holder('diceBadge'),
});

/** In the side panel: the way to the next die, or a call to roll when there is no room for more. */
async function snakesMspWidget(host: Host): Promise<void> {
  const info = await host.ask(challenge);
  if (!info) return;
  if (info.expiresAt < clock.now()) return log.warn('SnakesMspWidget not initialized: game already expired');
  showFeatureWidget(
    host,
    {
      type: 'SNAKES',
      title: 'snl_title',
      logo: (me, into) => build(me, FeatureIcon, into),
      token: (me, into) => build(me, DiceRoll, into),
      flyIcon: logo,
      theme: palace,
      open: (me) => openBoard(me),
    },
    mapped(host.get(progressBar), (bar) => {
      if (!bar) return undefined;
      const isFull = bar.maxDice > 0 && bar.dice >= bar.maxDice;
      const way = { progress: shareOf(bar.current, bar.goal), counter: String(bar.dice) };
      return { ...(isFull ? { action: words(host, 'snl_roll') } : way), dot: bar.dice, until: info.expiresAt };
    }),
  );
}

/** The same for players with the older side bar. */
const userState: Content = async (host, into) => {
  const view = await build(host, UserState, into);
  const fillTo = latest(host, (me, value: number) => me.animate(move(view.bar, { value }, 400)));
  host.get(progressBar).watch(host, (bar) => {
    if (!bar) return;
    const share = shareOf(bar.current, bar.goal);
    host.start(() => fillTo(share));
    view.share.text = `${wholePercent(share)}%`;
    showBadge(view.dice, bar.dice);
  });
  host.on(view.open.tapped, () => openBoard(host));
};

/** Beside the reels, in whichever panel the player has. */
export function besideTheReels(host: Host): unknown {
  if (isSidePanelActive(host)) return snakesMspWidget(host);
  const isOpen = (me: Host) => mapped(me.get(progressBar), (bar) => bar !== undefined);
  return leftPanel({ type: 'SNAKE_AND_LADDER', icon: logo, content: userState, isOpen })(host);
}

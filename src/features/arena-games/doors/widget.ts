/*
 * Shows the train's tile beside the reels and tells the player about new tickets. The tile watches
 * the game and redraws its badge, bar and timer, while a second listener compares each change with
 * the one before. When tickets have increased, that listener tries the tutorial first, and without
 * it puts up a notice and perhaps opens the board. Both rely on remembering the last state they
 * saw, so the order in which they update it matters.
 */
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { showBadge, showTimeLeft } from '../../../framework/views/kit-views.ts';
import { isSeen } from '../../../framework/views/nodes.ts';
import { build, button, fetchAssets, holder, label, progress, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import { addToShowingQueue } from '../../../framework/widgets/notices.ts';
import { bringIntoView } from '../../../framework/widgets/reveal.ts';
import { widgetAnchor } from '../../../framework/widgets/tile.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { type PickGame, progressUpdated, totalPicksAmount } from '../../../minigames/pick-games/api.ts';
import { roughTimeWithSeconds } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { move, play } from '../../../runtime/steps.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { openBoard } from './board.ts';
import { log, train } from './game.ts';
import { night } from './theme.ts';

const widgetType = 'DOORS_GAME';
const PROGRESS_ANIMATION_DURATION = 500;

const OnDemandWidget = sceneView('DoorsGame/OnDemand/Widget/sceneDoorsGameOnDemandWidget@.object', {
  open: button('widgetBtn'),
  bar: progress('progressBar'),
  share: label('progressTxt'),
  collect: states('itemCollect', 'off', 'on'),
  mole: states('mole', 'hidden', 'peeks'),
  tickets: holder('ticketsBadge'),
  timeLeft: label('timerTxt'),
});

/** The bar on the way to the next ticket. It only runs up; a new ticket begins it anew. */
function ticketBar(host: Host, view: Pick<ViewOf<typeof OnDemandWidget>, 'bar' | 'collect'>) {
  const run = inTurn(host, async (me, value: number) => {
    // Equal or lower values are dropped here, so the bar cannot run backwards; going back is left
    // to setProgress.
    if (value <= view.bar.value) return;
    // Nobody would see a hidden bar move, so it takes the new value at once.
    if (!isSeen(view.bar)) return void (view.bar.value = value);
    await me.animate(play(view.collect, 'on'), move(view.bar, { value }, PROGRESS_ANIMATION_DURATION));
  });
  // Two ways to the same bar: updateProgress animates upwards, setProgress jumps to any value.
  return { updateProgress: run, setProgress: (value: number) => void (view.bar.value = value) };
}

async function tile(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, OnDemandWidget, into);
  const bar = ticketBar(host, view);
  // Higher than any real count, so the first game seen does not make the mole peek, and its bar is
  // set without running up.
  let tickets = Infinity;
  host.get(train).watch(host, (game) => {
    if (!game) return;
    const now = totalPicksAmount(game);
    // Only a gain brings the mole out; using a ticket does not.
    if (now > tickets) view.mole.state = 'peeks';
    showBadge(view.tickets, now);
    // Progress comes in percent, so 40 becomes 0.4. A completed game has a full bar whatever its
    // progress says.
    const value = game.status === 'COMPLETED' ? 1 : game.currentProgress / 100;
    view.share.text = `${Math.floor(100 * value)}%`;
    // A changed count means the bar starts over. Going from 2 tickets at 0.9 to 3 at 0.1, the
    // animated way would ignore 0.1 as a step back.
    if (now !== tickets) bar.setProgress(value);
    else host.start(() => bar.updateProgress(value));
    // Last, because the comparisons above need the earlier count.
    tickets = now;
  });
  showTimeLeft(host, view.timeLeft, () => host.get(train).value?.finishTime ?? 0, roughTimeWithSeconds);
  host.on(view.open.tapped, () => openBoard(host, 'WIDGET'));
}

/** Of the run for which the train has opened by itself. */
const Seen = saved({ DoorsGameOpenedFor: text });

/** The first ticket shows the player where the train stands. */
async function handleOnBoarding(host: Host): Promise<boolean> {
  // With no tile to point at there is no tutorial, and the caller goes on to the ordinary notice.
  if (!widgetAnchor(host, widgetType)) return false;
  const isRead = await interrupt(host, { rank: 'news', in: ['LOBBY', 'GAME'] }, async (me) => {
    const place = await bringIntoView(me, { widget: widgetType }); // the player may be in another room by now
    if (!place) return false;
    // The tile is highlighted, pointed at and also the button that ends the step, so tapping it is
    // how the player goes on.
    const step = { text: words(me, 'doors_tutorialWidget'), highlight: [place], finger: place, until: { button: place } };
    return tutorial(me, 'doors-widget', 'Remote', [step]);
  });
  // An interruption that gives no answer counts as not read.
  return isRead ?? false;
}

/** Once in a run, the game opens by itself when there is no room for more tickets and the reels rest. */
async function handleAutoOpening(host: Host, before: PickGame, now: PickGame): Promise<void> {
  const notes = host.get(Seen);
  // Opens on the change to completed, not while it stays so. The saved guid keeps the same run
  // from opening twice, also after a restart, and a new run has another guid.
  if (now.status !== 'COMPLETED' || before.status === 'COMPLETED' || notes.DoorsGameOpenedFor === now.guid) return;
  await interrupt(host, { rank: 'news', in: ['GAME'] }, (me) => {
    // Noted once the interruption gets its turn and before the board opens, so a board that fails
    // to open is not tried again in this run.
    notes.DoorsGameOpenedFor = now.guid;
    return openBoard(me, 'AUTO');
  });
}

/** Stands in the panels for as long as there is a train. */
export async function widget(host: Host): Promise<void> {
  // While there is no train, the mapped value below is empty too.
  const game = host.get(train);
  showFeatureWidget(
    host,
    { type: widgetType, title: 'doors_title', logo: 'DoorsGame/OnDemand/mole', theme: night, tile, open: (me) => openBoard(me, 'WIDGET') },
    mapped(game, (now) => now && { until: now.finishTime, dot: totalPicksAmount(now) }),
  );
  // The tile fetches them again, and what is watched is asked for again.
  if (!(await fetchAssets(host, 'DoorsGame/OnDemand'))) log.error('IsControllerAlive: true. IsAssetsLoaded: false');
  // Asked before the first state is remembered further down, so the tickets the player already
  // holds are not announced as new.
  if (!(await host.attempt(host.ask(train)))) log.error('No active doors games in storage!');
  const known = () => (game.isKnown ? game.value : undefined);
  // Progress for a run other than the known one is only logged. A message without a guid is passed
  // over.
  host.on(progressUpdated, ({ guid }) => guid && guid !== known()?.guid && log.error('Wrong progress received!'));

  // The state against which the next change is measured.
  let before = known();
  const follow = inTurn(host, async (me, now: PickGame) => {
    const last = before;
    // Moved on before any return or wait, so each change is compared with the one directly before
    // it. After 3 tickets fall to 2, a rise to 3 is news again.
    before = now;
    // A new run only sets the starting point. In the same run, 2 to 3 goes on and 3 to 2 stops
    // here.
    if (last?.guid !== now.guid || totalPicksAmount(now) <= totalPicksAmount(last)) return;
    // A tutorial that was shown already points at the ticket, so it takes the place of both the
    // notice and the automatic opening.
    if (await handleOnBoarding(me)) return;
    addToShowingQueue(host, widgetType, {
      content: words(host, 'doors_newTicket'),
      type: 'doors ticket',
      focusWidget: true,
      isSingle: true,
    });
    // Gets the state from before this change, since it looks for the step to completed and the
    // shared variable has already moved on.
    await handleAutoOpening(me, last, now);
  });
  // An ended game arrives as an empty value and is skipped.
  host.on(game.changed, (now) => now && follow(now));
}

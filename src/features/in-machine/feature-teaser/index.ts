/*
 * Announces a feature that will soon open, with a toast after a spin. When a spin ends, the
 * player's level is compared with the list of teasers; a match is noted, its pictures are fetched
 * and a toast joins the queue of notifications. The noted level keeps this to one toast a level.
 */
import { feature } from '../../../framework/feature.ts';
import { build, fetchAssets, label, picture, sceneView, states } from '../../../framework/views/view.ts';
import { addToQueue, notificationsContainer } from '../../../lobby/notifications/api.ts';
import { Machines } from '../../../machine/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, list, must, text } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { saved } from '../../../runtime/settings.ts';
import { play } from '../../../runtime/steps.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { words } from '../../../runtime/words.ts';

const log = logger('FeatTeaser', Category.FEATURE);

const tag = 'FeatureTeaser';
/** A feature is teased from so many levels before it opens. */
const levelsAhead = 2;

const teaserSettings = gameSettings('FEATURE_TEASER', { teasers: list({ level: int, title: must(text), image: text }) });
const teasers = live({ ask: (host) => host.ask(teaserSettings) });
const Notes = saved({ FeatureTeaserLevel: int });

const Teaser = sceneView('FeatureTeaser/sceneTeaser.object', {
  toast: states('toast', 'show', 'hide'),
  image: picture('image', 'fit'),
  title: label('titleTxt'),
  line: label('lineTxt'),
});

/** Once on each of those levels. */
async function tease(host: Host): Promise<void> {
  const [{ level }, notes] = [host.get(wallet).status, host.get(Notes)];
  // A feature that opens at 10 is teased at levels 8 and 9. If several are near, the first in the
  // list wins.
  const next = (await host.ask(teasers))?.teasers.find((one) => one.level > level && one.level - level <= levelsAhead);
  // Levels up to the noted one have had their toast.
  if (!next || notes.FeatureTeaserLevel >= level) return;
  // Noted before anything is awaited, so a spin that ends while the pictures load can't queue a
  // second toast. A failed load uses up the level as well.
  notes.FeatureTeaserLevel = level;
  if (!(await fetchAssets(host, tag))) return log.error(`Resources did not loaded for tag = ${tag}.`);
  addToQueue(host, {
    containerId: notificationsContainer,
    // Runs when the toast's turn comes, which may be some spins later, so the level is read
    // afresh.
    async pluggableViewFactory(me, into) {
      if (me.get(wallet).status.level >= next.level) return; // reached while other toasts were shown
      const view = await build(me, Teaser, into);
      view.image.picture = next.image;
      view.title.text = words(me, next.title);
      view.line.text = words(me, 'teaser_opens', next.level);
      await me.animate([play(view.toast, 'show'), play(view.toast, 'hide')]);
    },
  });
}

export default feature({
  always: [() => log.info('Feature [FeatureTeaser] is started successfully!')],
  game: [(host) => host.on(Machines.spinEnded, () => tease(host))],
});

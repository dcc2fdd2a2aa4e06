import { curves } from '../engine/actions/easing.ts';
import { Game } from '../engine/game/game.ts';
import { solid } from '../engine/input/touch.ts';
import { LoadingEvents } from '../framework/app/loading-events.ts';
import { ViewContext } from '../framework/screen/place.ts';
import { Screen } from '../framework/screen/screen.ts';
import { build, button, holder, label, progress, sceneView } from '../framework/views/view.ts';
import { type Host, IFrames } from '../runtime/host.ts';
import type { Disposable } from '../runtime/signal.ts';
import { move } from '../runtime/steps.ts';
import { withFraction, words } from '../runtime/words.ts';
import { createSplashScreen } from './dynamic-splash.ts';

const Loading = sceneView('Start/sceneLoading.object', {
  bar: progress('progress'),
  percent: label('percentTxt'),
  status: label('statusTxt'),
  tip: label('tipTxt'),
  harbour: holder('harbour'),
  cancel: button('cancelBtn'),
});

const tips = 6;
const tipMs = 5000;
/** Milliseconds in which the bar makes two thirds of the way to where it should be. */
const inertia = 180;

/** Covers everything until the player can see where they are. */
export class LoadingScreen implements Disposable {
  /** How much is done, from 0 to 1. */
  done = 0;
  readonly #host: Host;
  readonly #place: ViewContext;

  /** `shown` is called once: when the player sees it, or when it goes because the game was there sooner. */
  constructor(app: Host, shown: () => void = () => {}) {
    this.#place = new ViewContext(app.get(Screen).errors.view);
    this.#place.view.touch = solid;
    this.#host = app.at(this.#place);
    this.#host.own(this.#place);
    const unseen = this.#host.child();
    unseen.own(() => shown());
    this.#host.start((me) => this.#show(me, () => unseen.end()));
  }

  async #show(me: Host, shown: () => void): Promise<void> {
    const view = await build(me, Loading);
    me.get(Game).nextFrame(shown);
    me.start(async () => void (view.harbour.visible = !(await createSplashScreen(me))));
    view.status.text = words(me, 'loading_status');
    const events = me.get(LoadingEvents);
    me.on(events.showDownloadSize, (megabytes) => (view.status.text = words(me, 'loading_size', withFraction(megabytes, 1))));
    me.on(events.showDownloadCancel, () => (view.cancel.visible = true));
    me.on(events.disableCancelDownloading, () => (view.cancel.visible = false));
    me.on(view.cancel.tapped, () => events.cancelAssetsDownloading.emit());
    let part = 0;
    me.on(me.get(IFrames), (ms) => {
      part += (this.done - part) * (1 - Math.exp(-ms / inertia));
      view.bar.value = part;
      view.percent.text = `${Math.round(part * 100)}%`;
    });
    for (let tip = Math.floor(Math.random() * tips); ; tip++) {
      view.tip.text = words(me, `loading_tip_${(tip % tips) + 1}`);
      await me.delay(tipMs);
    }
  }

  /** Gives way to what has come behind it. */
  async leave(): Promise<void> {
    this.done = 1;
    const { view } = this.#place;
    view.touch = undefined;
    await this.#host.animate(move(view, { alpha: 0 }, 300, curves.in));
    this.dispose();
  }
  dispose(): void {
    this.#host.end();
  }
}

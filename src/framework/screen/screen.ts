import { Game } from '../../engine/game/game.ts';
import { Touches } from '../../engine/input/touch.ts';
import { layOut, Stage } from '../../engine/layout/layout.ts';
import { SceneNode } from '../../engine/nodes/node.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import { one, provide, type } from '../../runtime/inject.ts';
import type { Life } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type Disposable, Signal } from '../../runtime/signal.ts';
import { shared } from '../../runtime/turns.ts';
import { ITextResolver } from '../../runtime/words.ts';
import { LoadingEvents } from '../app/loading-events.ts';
import { tellFailure } from '../popups/busy.ts';
import type { TextResources } from '../texts.ts';
import { Pictures } from '../views/pictures.ts';
import { IUIFactory, type SceneView } from '../views/view.ts';
import { NavigationStack } from './navigation.ts';
import { filling, ViewContext } from './place.ts';

const log = logger('Screen', Category.RESOURCES);
const remoteLog = logger('RemoteUIFactory', Category.RESOURCES);

/** The whole screen, in layers from back to front. */
export class Screen implements Disposable {
  static {
    type(this, () => ({ needs: [Game] }));
  }
  readonly #root: SceneNode;
  #lying = 0;
  /** Lobby or machine, with their popups. */
  readonly main: ViewContext;
  /** What flies over everything and takes no touches, such as coins on their way to the balance. */
  readonly flights: SceneNode;
  /** What the player must hear, whatever else is open. */
  readonly errors: ViewContext;
  /** It is upright now, or no longer. */
  readonly turned = new Signal();

  constructor(private readonly game: Game) {
    this.#root = new SceneNode(game);
    game.screen.add(this.#root);
    this.main = new ViewContext(this.#root);
    this.flights = filling(this.#root);
    this.errors = new ViewContext(this.#root);
    this.#root.life.on(game.resized, () => this.#stand());
    this.#stand();
  }

  dispose(): void {
    this.#root.dispose();
  }

  get isUpright(): boolean {
    return this.#root.width < this.#root.height;
  }

  /** Until `life` ends everything lies, also on a phone that is held upright: not every machine knows another way. */
  lie(life: Life): void {
    this.#lying++;
    this.#stand();
    life.own(() => {
      this.#lying--;
      this.#stand();
    });
  }

  #stand(): void {
    const { width, height } = this.game.screen;
    const { left, top, right, bottom } = this.game.safeArea;
    const isTurned = this.#lying > 0 && width < height;
    const wasUpright = this.isUpright;
    this.#root.layout = new Stage(isTurned ? { left: top, top: right, right: bottom, bottom: left } : this.game.safeArea);
    this.#root.angle = isTurned ? 90 : 0;
    this.#root.place(width / 2, height / 2, isTurned ? height : width, isTurned ? width : height);
    layOut(this.#root);
    if (this.isUpright !== wasUpright) this.turned.emit();
  }
}

/** Opens the screen for all who run in the host that comes back, with the texts of the player's language. */
export function openScreen(app: Host, game: Game, texts: TextResources): Host {
  game.content.translate = (key) => texts.find(key) ?? key;
  const host = app.open('screen', [
    provide(Game, () => game),
    provide(IFrames, () => game.framePulse),
    provide(Touches, () => game.touches),
    provide(ITextResolver, () => texts),
    provide(IUIFactory, () => ({ create: (view) => sceneOf(game, view) })),
    one(LoadingEvents),
    one(NavigationStack),
    one(Pictures),
    one(Screen),
  ]);
  const { main, errors } = host.get(Screen);
  host.on(
    game.tapFailed,
    shared(host.at(errors), (me, error: unknown) => tellFailure(me, error)),
  );
  host.on(game.keyboard.back, () => {
    if (!host.get(NavigationStack).press()) game.keyboard.leave();
  });
  return host.at(main);
}

/**
 * Lets the operators restyle views without a release: where the asset list has the package "Remote/<folder of the scene>",
 * the scene of the same name in there is shown. One that is broken is not missed.
 */
async function remoteSceneOf({ content }: Game, path: string): Promise<SceneNode | undefined> {
  const remote = `Remote/${path}`;
  if (content.packageOf(remote) !== remote.slice(0, remote.lastIndexOf('/'))) return undefined;
  return content.scene(remote).catch((error: unknown) => void remoteLog.error(`${remote} cannot be shown`, error));
}

async function sceneOf(game: Game, view: SceneView): Promise<SceneNode> {
  const remote = await remoteSceneOf(game, view.path);
  if (remote) return remote;
  try {
    return await game.content.scene(view.path);
  } catch (error) {
    if (!import.meta.env.DEV) throw error;
    log.error('Shown as the view declares it, until somebody draws it', error);
    const { placeholderScene } = await import('../views/placeholder-scene.ts');
    return placeholderScene(game, view);
  }
}

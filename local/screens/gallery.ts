/*
 * Shows one page of the gallery, picked by the address, above a bar of tabs. The page builds its
 * nodes straight into the screen; they are then moved into a frame that ends where the bar begins,
 * so pages need not know of the bar. Frame and screen are laid out again whenever the window
 * changes. A tab changes the address, which loads everything anew with the other page.
 */
import type { Game } from '../../src/engine/game/game.ts';
import { openGame } from '../../src/engine/game/open-game.ts';
import { layOut, Stage } from '../../src/engine/layout/layout.ts';
import { SceneNode } from '../../src/engine/nodes/node.ts';
import { container, full, row, scene, sprite } from '../../src/engine/scenes/source.ts';
import { captionButton } from '../../src/framework/look/buttons.ts';
import { expose } from '../../src/shell/automation/automation.ts';
import bones from './gallery/bones.scene.ts';
import { controls } from './gallery/controls.ts';
import drawing from './gallery/drawing.scene.ts';
import effects from './gallery/effects.scene.ts';
import filters from './gallery/filters.scene.ts';
import letters from './gallery/letters.scene.ts';
import { make } from './gallery/make.ts';
import motion from './gallery/motion.scene.ts';
import particles from './gallery/particles.scene.ts';
import { outline } from './gallery/physics.ts';
import { pictures } from './gallery/pictures.ts';
import { withSamples } from './gallery/samples.ts';
import { words } from './gallery/words.ts';

/** Everything that scenes can show: `/?screen=gallery`, or one page of it with `&page=words`. */
const pages: Readonly<Record<string, (game: Game) => unknown>> = {
  pictures,
  effects: (game) => make(game, effects),
  words,
  drawing: (game) => make(game, drawing, game.screen, withSamples(game)),
  letters: (game) => make(game, letters, game.screen, withSamples(game)),
  particles: (game) => make(game, particles),
  filters: (game) => make(game, filters, game.screen, withSamples(game)),
  // The content 'kit' has to be open before the scene is made. The bodies are outlined afterwards,
  // on the node that the scene names 'bodies'.
  bones: async (game) => {
    await game.content.open('kit');
    outline(make(game, bones).find('bodies')!);
  },
  controls,
  motion: (game) => make(game, motion),
};
/** Units at the lower edge. */
const tabs = 60;

const search = new URLSearchParams(location.search);
/**
 * Has to be one of the keys of `pages`; without it the pictures are shown.
 */
const page = search.get('page') ?? 'pictures';
const canvas = document.body.appendChild(document.createElement('canvas'));
const game = await openGame(canvas);
expose(game, canvas);
// Waited for, since some pages load content first, and the loop below moves only what is already
// on the screen.
await pages[page]!(game);

const frame = new SceneNode(game);
frame.layout = new Stage();
// A node that is added to the frame leaves the screen, so the first child is a new one each time
// until none is left. The frame itself joins the screen only after the loop, or it would meet
// itself there.
while (game.screen.children[0]) frame.add(game.screen.children[0]);
game.screen.add(frame);

/**
 * 'screens' is no page but a tab that leads out of the gallery.
 */
const names = [...Object.keys(pages), 'screens'];
const bar = scene(
  'Gallery/sceneTabs.object',
  container(
    { at: 'bottom', size: ['100%', tabs] },
    sprite('ui/panel-purple', { size: full, margin: [-20, 0, -20, -20] }),
    row(
      { size: full, margin: [16, 0, 16, 0], gap: 8 },
      names.map((name) => captionButton(name, name, { size: ['100%', 42], fontSize: 20, colour: name === page ? 'gold' : 'blue' })),
    ),
  ),
);
const buttons = make(game, bar);
for (const name of names)
  buttons.find(name)!.tapped.add(() => {
    // 'letters' sets `page=letters` and keeps the rest of the address, while 'screens' replaces
    // the `screen` itself.
    search.set(name === 'screens' ? 'screen' : 'page', name);
    location.search = search.toString();
  });

const fit = () => {
  const { width, height } = game.screen;
  // The place is given by its middle: a screen of 1280 by 720 puts the frame at 640, 330 with a
  // height of 660, which leaves the lowest 60 units to the bar.
  frame.place(width / 2, (height - tabs) / 2, width, height - tabs);
  layOut(frame);
  layOut(game.screen);
};
game.resized.add(fit);
// Once by hand, for the size the window has at the start.
fit();

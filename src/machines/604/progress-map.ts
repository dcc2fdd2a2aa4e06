import { bet } from '../../machine/entries.ts';
import { atChosen } from '../../machine/kit/at-bet.ts';
import { play, set, setValue, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { par, race, type Step, tween } from '../../runtime/steps.ts';
import { captionOf, colours, wagonsIn } from './train.ts';

export const mapScene = 'slot/popups/progressMap/scene@.object';
export const mapButton = 'btn_map';
/** What lies behind the track, and how far it moves when the track moves by one. */
export const layers = { mesas: 0.2, cacti: 0.55 } as const;
/** Units from the engine to the last wagon. */
export const trackWidth = 1330;
const [pushed, pushMs] = [420, 1200];

const node = (id: string) => `${mapScene}.${id}`;
const track = node('track');
const [back, left, train] = [0, 1, 3];
const buttons = ['btn_backToGame', 'btn_left', 'btn_right', 'train_anim'].map(node);

const wagons: Step<Slot> = (m) =>
  wagonsIn(atChosen(m)).map(({ cargo, carriageId, value, load }) => [
    setText(node(`load${carriageId}`), load),
    setText(node(`wagonTxt${carriageId}.${cargo}_txt`), captionOf(cargo, value, m.baseOf(m.entries.get(bet)))),
    set(node(`wagon${carriageId}`), `wagon_${colours[cargo]}`),
    set(node(`wagon${carriageId}`), '4_lvl_idle_active'),
    set(node(`wagonTxt${carriageId}`), cargo),
  ]);

const scrolled = ({ screen }: Slot) => screen.getValue(track, 'scrollX') ?? 0;

/** Whoever pushes the track, a finger or an arrow. */
const moveLayers: Step<Slot> = (m) => ({
  tick() {
    const x = scrolled(m);
    for (const [layer, share] of Object.entries(layers)) m.screen.setValue(node(layer), { scrollX: share * x });
    return false;
  },
});

const push =
  (way: number): Step<Slot> =>
  (m) => {
    const from = scrolled(m);
    const end = Math.max(0, trackWidth - (m.screen.getValue(track, 'width') ?? trackWidth));
    const to = Math.min(end, Math.max(0, from + way * pushed));
    return tween(pushMs, (part) => m.screen.setValue(track, { scrollX: to + (from - to) * (1 - part) ** 3 }));
  };

const departure: Step<Slot> = [
  setValue(track, { enabled: false }),
  set(node('controls'), 'hide'),
  play(node('train_anim'), 'train_departure_static'),
  play(node('whistle'), 'show'),
  play(node('train_anim'), 'train_departure'),
];

/** The player looks along the train, and goes back to the game by the button, or by the train itself. A tap ends what still scrolls. */
const browse = (scroll?: Step<Slot>): Step<Slot> => {
  let tapped: number = back;
  return [
    race(
      tap(buttons, (button) => (tapped = button)),
      par(scroll, moveLayers),
    ),
    () => (tapped === train ? departure : tapped !== back && browse(push(tapped === left ? -1 : 1))),
  ];
};

export const openMap: Step<Slot> = [
  play(mapButton, 'hide'),
  locked(withPopup(mapScene, [wagons, play(node('popup'), 'show'), () => browse()])),
  play(mapButton, 'show'),
];

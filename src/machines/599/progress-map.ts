import { cellOf, keyOf, own, type Spin } from '../../machine/answer.ts';
import { eachBet } from '../../machine/kit/each-bet.ts';
import { writePrizes } from '../../machine/kit/map-prizes.ts';
import { watermarks } from '../../machine/kit/marks.ts';
import { feature, type Prize } from '../../machine/machine.ts';
import { flight, move, play, set, setValue, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { locked } from '../../machine/steps/panel.ts';
import { byKey, int, maybe } from '../../runtime/record.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** Up the river from gate to gate: so many streamers bring the carp to the next one. */
export const streamersAGate = 10;
export const windyDay = 1;
export const gates = [
  { bets: 3 },
  { bets: 6 },
  { bonus: 'kites' },
  { bets: 10 },
  { freeSpins: 8, mode: 0 },
  { bets: 12 },
  { bonus: 'kites' },
  { freeSpins: 8, mode: windyDay },
] as const satisfies readonly Prize[];

export const mapButton = 'btn_map';
export const mapScene = 'slot/popups/progressMap/scene@.object';
export const streamerScene = 'slot/popups/progressMap/streamer.object';
const node = (id: string) => `${mapScene}.${id}`;
export const gateNode = (gate: number): string => `gate_${gate}`;

/** Streamers hang on symbols. */
const watermark = own('watermark', byKey(int));
const streamersIn = (spin: Spin): string[] =>
  spin.was === 'spin' ? Object.entries(watermark(spin)).flatMap(([key, count]) => (count > 0 ? keyOf(cellOf(key)) : [])) : [];
/** `streamers` on the way to the next gate; `reached`: the one that the carp has just come to, from 1. */
export const maps = eachBet('progressMap', maybe({ gate: int, streamers: int, reached: int }));

/** The carp rests below a gate, and hides no prize. */
const restAt = (gate: number) => node(`${gateNode(gate)}.below`);
const draw = (gate = 0) => [
  writePrizes(gates.map((prize, i) => ('bonus' in prize ? undefined : node(`${gateNode(i)}.worth`)))),
  gates.map((_, i) => set(node(gateNode(i)), i < gate ? 'passed' : i === gate ? 'next' : 'ahead')),
  move(node('carp'), gate ? restAt(gate - 1) : node('spring')),
];

/** Nobody can spin while they look at it. */
const showMap: Step<Slot> = locked(
  withPopup(mapScene, [(m) => draw(maps.chosen(m)?.gate), play(node('popup'), 'show'), tap([node('btn_backToGame')])]),
);

/** The carp leaps through the gate, behind which something waits. */
const arrive = (gate: number): Step<Slot> =>
  locked(
    withPopup(mapScene, [
      draw(gate),
      setValue(node('btn_backToGame'), { visible: false }), // it goes on by itself
      play(node('popup'), 'show'),
      move(node('carp'), restAt(gate), 700, 0.4),
      play(node(gateNode(gate)), 'open'),
      wait(500),
    ]),
  );

/** Nothing, where the server doesn't count them. */
const showCount = (map: ReturnType<typeof maps.at>) => setText(`${mapButton}/value`, map ? `${map.streamers}/${streamersAGate}` : '');
const showChosen: Step<Slot> = (m) => showCount(maps.chosen(m));

export const progressMap = feature({
  play: {
    init: () => showChosen,
    betChosen: () => showChosen,
    afterReelsStop: (spin: Spin) => {
      const [found, now] = [streamersIn(spin), maps.at(spin, spin.baseBet)];
      return (
        found.length > 0 && [
          par(
            ...found.map((from, i) => [
              wait(120 * i),
              flight(streamerScene, { from, to: mapButton, ms: 700, bow: 0.35 }),
              play(mapButton, 'grow'),
            ]),
          ),
          now && gates[now.reached - 1] && arrive(now.reached - 1),
          showCount(now),
        ]
      );
    },
    idle: () => showChosen,
  },
  brings: {
    converters: [maps.keep],
    buttons: { [mapButton]: showMap },
    marks: {
      streamers: watermarks({
        picture: '599/streamer',
        value: (cell, spin) => streamersIn(spin).includes(keyOf(cell)),
        chance: 0.07,
        fields: [0],
      }),
    },
  },
});

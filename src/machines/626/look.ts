import { container, forever, full, on, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, plaque, spark } from '../../machine/look/parts.ts';
import { closedIcons, jackpotIconMapping, jackpotIconRevealResource } from './jackpot-icons.ts';
import { blueScene, coinScene, greenScene, trainsWin } from './trains.ts';

const puff = (i: number): SourceNode =>
  sprite('fx/halo', {
    x: -26 + 20 * i,
    y: -50,
    size: [70, 60],
    tint: '#ffffff',
    alpha: 0,
    states: {
      steam: [
        wait(i * 240),
        forever(par(to({ y: [0, -46], scale: [0.5, 1.4] }, 720), [to({ alpha: [0, 0.8] }, 180), to({ alpha: 0 }, 540)])),
      ],
    },
    state: 'steam',
  });

/** It rolls in from the left and brakes. */
const blue = (theme: string): SourceNode =>
  container(
    likeSymbol,
    container(
      {
        id: 'train',
        states: {
          showCoins: on('winAmountTxt', to({ scale: 1 })),
          land: [
            par(to({ x: [-90, 0], alpha: [0.2, 1] }, 280), flare(420)),
            par(to({ scale: [1.18, 1] }, 260, 'spring'), on('winAmountTxt', to({ scale: [1.8, 1] }, 320, 'spring'))),
          ],
        },
      },
      flash('#7ad0ff'),
      sprite(`symbols/${theme}-blue-train`),
      text('', 'label', { id: 'winAmountTxt', y: 41, size: [130, 40], fontSize: 34 }),
    ),
  );

const green = (theme: string): SourceNode =>
  container(
    {
      ...likeSymbol,
      states: {
        show: [sound('win-2'), par(on('train', forever(to({ scale: 1.14, angle: -2 }, 220), to({ scale: 1, angle: 2 }, 220))), flare(600))],
        showOnce: [sound('scatter-2'), par(on('train', repeat(2, to({ scale: 1.22 }, 150), to({ scale: 1 }, 180))), burst(120))],
        hide: to({ alpha: 0 }, 120),
      },
    },
    flash('#8aff7a'),
    [0, 1, 2].map(puff),
    sprite(`symbols/${theme}-green-train`, { id: 'train' }),
    sparks,
  );

/** The lid rattles, and a jackpot's sign rises. */
const reveal = (theme: string): SourceNode => {
  const jackpots = closedIcons.map((icon) => jackpotIconMapping[icon as keyof typeof jackpotIconMapping].jackpotId);
  const open = (jackpotId: string) => [
    on('trunk', repeat(3, to({ angle: 6 }, 50), to({ angle: -6 }, 50)), to({ angle: 0 }, 30)),
    sound('scatter-1'),
    par(
      on('trunk', to({ alpha: 0, scale: 1.3 }, 220)),
      on(jackpotId, to({ alpha: 1, scale: [0.2, 1] }, 380, 'spring')),
      flare(520),
      burst(110),
    ),
  ];
  const closed = [on('trunk', to({ alpha: 1, scale: 1 })), jackpots.map((id) => on(id, to({ alpha: 0 })))];
  return container(
    likeSymbol,
    container(
      { id: 'icons', states: { default: closed, ...Object.fromEntries(jackpots.map((id) => [id, open(id)])) } },
      flash(),
      sprite(`symbols/${theme}-trunk`, { id: 'trunk' }),
      jackpots.map((id) => sprite(`symbols/${id}`, { id, alpha: 0 })),
      sparks,
    ),
  );
};

export const look: Look = (theme) => ({
  around: {
    reels: plaque(
      trainsWin,
      380,
      'ui/meter-blue',
      sprite(`symbols/${theme}-blue-train`, { at: 'left', x: -8, size: [66, 66] }),
      text('', 'amount', { id: 'value', size: full, margin: [60, 4, 20, 5], fontSize: 35 }),
    ),
  },
  scenes: {
    [blueScene]: blue(theme),
    [greenScene]: green(theme),
    [coinScene]: spark('#8ad8ff', rays(130, '#ffffff'), text('', 'label', { id: 'value', size: [130, 44], fontSize: 38 })),
    [jackpotIconRevealResource]: reveal(theme),
  },
});

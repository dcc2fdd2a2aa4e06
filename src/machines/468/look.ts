import { column, container, full, par, repeat, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, progressBar, rays } from '../../framework/look/parts.ts';
import { clashScenes } from '../../machine/kit/clash.look.ts';
import { flyingIcon, trail } from '../../machine/kit/flying-icons.look.ts';
import { flyIconScene, trailScene } from '../../machine/kit/flying-icons.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom, popsUp, widget, widgetAmount } from '../../machine/look/parts.ts';
import { amount, greatMoment, heaps, mainButton, total } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { monsters } from './clash.ts';
import { ends } from './machine.ts';

/** Its strength, and the treasure that it sits on. */
const monster = (theme: string, name: string): SourceNode =>
  widget(
    `monster_${name}`,
    theme,
    `symbols/${theme}-${name}`,
    {
      size: [168, 96],
      upright: { size: [212, 96] },
      hidden: true,
      states: [
        popsUp,
        { standing: to({ tint: '#ffffff' }), beaten: to({ tint: '#7a7488' }) },
        {
          hit: [sound(`${theme}/clang`), par(flare(320), burst(70), repeat(3, to({ x: -9 }, 40), to({ x: 9 }, 40)))],
          give: [
            sound('win-3'),
            par(flare(900), burst(150), [to({ scale: 1.3, angle: -6 }, 380, 'spring'), wait(500), to({ scale: 1, angle: 0 }, 300)]),
          ],
        },
      ],
    },
    widgetAmount({
      id: 'prize',
      at: 'top right',
      x: -10,
      y: 22,
      size: [84, 36],
      fontSize: 25,
      upright: { size: [126, 36] },
    }),
    progressBar('level', { at: 'bottom', y: -10, size: [140, 18], colour: 'gold', ...onlyWithRoom, upright: { size: [184, 18] } }),
    flash('#ff9a6a'),
    sparks,
  );

const trophies = (theme: string): SourceNode[] =>
  monsters.map(({ name }, i) => sprite(`symbols/${theme}-${name}`, { x: (i - 1) * 150, y: -14, size: [116, 116], angle: (i - 1) * 8 }));

export const look: Look = (theme) => ({
  around: {
    left: column(
      { size: ['own', 'own'], gap: 8, upright: { flow: 'right' } },
      monsters.map(({ name }) => monster(theme, name)),
    ),
  },
  scenes: {
    ...clashScenes({ left: `symbols/${theme}-ogre`, right: `symbols/${theme}-sword`, clang: `${theme}/clang` }),
    [flyIconScene]: flyingIcon(`symbols/${theme}-sword`, '#ffb06a'),
    [trailScene]: trail('#ffb06a'),
    [ends.regular]: total(theme, 'machine_well_done', `${theme}-1`),
    [ends.clashComplete]: total(theme, 'machine_monsters_stand', `${theme}-dragon`),
    [ends.clashWin]: greatMoment(
      worldStage(theme, '#b06a50', '#ffd08a'),
      rays(1300, '#ffe8b0', { turnMs: 14_000 }),
      heaps(),
      container({ y: -190 }, halo(560, '#fff0b0'), trophies(theme), sprite(`symbols/${theme}-sword`, { y: 20, size: [170, 170] })),
      container({ y: -50, size: [760, 130] }, text('machine_heroes_win', 'shout', { size: full, fontSize: 100 })),
      amount({ y: 92, size: [680, 120], fit: 0.92 }, 92),
      mainButton('btn_backToGame', { at: 'middle', y: 236 }),
    ),
  },
});

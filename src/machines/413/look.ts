import { container, forever, on, par, row, sound, type SourceNode, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { captionButton } from '../../framework/look/buttons.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, question } from '../../machine/look/parts.ts';
import { amount, heaps, line, present } from '../../machine/look/popups.ts';
import { endScene, panels, rulesScene, welcomeScene } from './chorus.ts';

const leaf = '#c8ff7a';
const backButton = (caption: string) => captionButton('btn_back', caption, { at: 'bottom', y: 34, size: [280, 84] });

/** It croaks for as long as its jackpot is told. */
const panel = (theme: string, tier: string): SourceNode =>
  container(
    {
      id: `${tier}_panel`,
      hidden: true,
      states: {
        default: to({ visible: false }),
        play: [
          to({ visible: true }),
          sound('big-win', 0.8),
          par(to({ scale: [0.3, 1] }, 420, 'spring'), flare(700), burst(330), on('frog', to({ y: [400, 0] }, 480, 'spring'))),
          wait(1300),
        ],
        recover: [sound('win-3'), par(to({ scale: [1.2, 1] }, 360, 'spring'), flare(420), burst(260)), wait(800)],
      },
    },
    flash(leaf),
    container(
      { id: 'frog', y: -150 },
      halo(380, leaf),
      sprite(`${theme}/singer`, {
        size: [230, 230],
        states: { sing: forever(to({ scaleY: 0.93, scaleX: 1.05 }, 170), to({ scaleY: 1, scaleX: 1 }, 190, 'spring')) },
        state: 'sing',
      }),
    ),
    emblem(tier, panels, { y: 18, size: [150, 150] }),
    amount({ y: 150, size: [560, 104] }, 78),
    sparks,
  );

export const look: Look = (theme) => ({
  around: {
    right: question('btn_jacpot_rules', theme, `${theme}/singer`),
  },
  scenes: {
    [rulesScene]: present(
      theme,
      'machine_jackpot_rules',
      backButton('machine_back_to_pond'),
      row(
        { at: 'top', y: 22, size: ['own', 140], gap: 6 },
        panels.toReversed().map((tier) => emblem(tier, panels, { size: [134, 134] })),
      ),
      text('machine_frogs_sing', 'title', { y: 20, size: [550, 84], wrap: true, fontSize: 33 }),
      text('machine_frogs_together', 'title', { y: 106, size: [550, 84], wrap: true, fontSize: 33 }),
    ),
    [welcomeScene]: container(
      { states: { show: [sound('popup-open'), to({ alpha: [0, 1] }, 180)], hide: to({ alpha: 0 }, 180, 'in') } },
      rays(1500, leaf, { alpha: 0.6, turnMs: 20_000 }),
      heaps(),
      container(
        { id: 'panel_anim' },
        panels.map((tier) => panel(theme, tier)),
      ),
      captionButton('btn_back', 'machine_collect', { y: 284, size: [250, 76] }),
    ),
    [endScene]: present(
      theme,
      'machine_congratulations',
      backButton('machine_collect'),
      container(
        { id: 'jackpot_win_panel', at: 'top', y: 14, size: [560, 170] },
        panels.map((tier) =>
          container(
            { id: `${tier}_jackpot`, size: [130, 170] },
            emblem(tier, panels, { at: 'top', size: [122, 122] }),
            row(
              { at: 'bottom', size: ['own', 46], gap: 2 },
              text('×', 'shout', { fontSize: 36 }),
              text('', 'shout', { id: 'count', fontSize: 46 }),
            ),
          ),
        ),
      ),
      line('machine_total_win', { y: 192, fontSize: 34 }),
      amount({ y: 98, size: [540, 96] }, 70),
    ),
  },
});

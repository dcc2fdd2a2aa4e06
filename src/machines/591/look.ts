import {
  container,
  fill,
  full,
  looks,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { emblem } from '../../machine/kit/jackpots.look.ts';
import { tiersOf } from '../../machine/kit/jackpots.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { likeSymbol, type Look, onlyWithRoom, small, spark } from '../../machine/look/parts.ts';
import { bagScene, coinScene, dim, featureWin, topPanel } from './bags-reveal.ts';

/** A jackpot's sign, or nothing. */
const signs = (id: string, tiers: readonly string[]): SourceNode =>
  looks({ id }, { Default: container({}), ...Object.fromEntries(tiers.map((tier) => [tier, emblem(tier, tiers, { scale: 0.96 })])) });

const content = (id: 'active' | 'inactive', theme: string, tiers: readonly string[]): SourceNode => {
  const ending = id === 'active' ? '' : 'Inactive';
  return container(
    { id, hidden: true },
    sprite(`${theme}/ingot`, { size: [132, 132], ...(id === 'inactive' && { saturation: 0.2, brightness: 0.6 }) }),
    text('', 'label', { id: `txt_value${ending}`, y: 22, size: [118, 46], fontSize: 38 }),
    signs(`jackpot${ending}`, tiers),
  );
};
const shown = (id: 'active' | 'inactive') => [visible('active', id === 'active'), visible('inactive', id === 'inactive')];

export const look: Look = (theme, machine) => {
  const tiers = Object.keys(tiersOf(machine));
  return {
    around: {
      symbols: container(
        {
          id: dim,
          size: full,
          alpha: 0,
          states: { default: to({ alpha: 0 }), show: to({ alpha: 1 }, 260), hide: to({ alpha: 0 }, 260) },
        },
        fill('#141038', { size: full, alpha: 0.62 }),
      ),
      right: container(
        {
          id: topPanel,
          size: [168, 130],
          narrow: small,
          upright: { size: [214, 104] },
          states: { shine: [sound('win-2', 0.6), par(flare(700), on('bow', to({ scale: [1.3, 1] }, 420, 'spring')))] },
        },
        sprite(`${theme}/panel`, { size: full }),
        flash('#ffe87a'),
        sprite(`symbols/${theme}-1`, {
          id: 'bow',
          y: -25,
          size: [62, 62],
          narrow: { y: -14, scale: 0.8 },
          upright: { x: -64, y: 0, scale: 1 },
        }),
        text('machine_satchel_win', 'caption', {
          at: 'bottom',
          y: -40,
          size: [150, 20],
          fontSize: 18,
          ...onlyWithRoom,
          upright: { at: 'right', x: -12, y: -20, size: [92, 22], scale: 1.35 },
        }),
        text('', 'amount', {
          id: featureWin,
          at: 'bottom',
          y: -8,
          size: [150, 34],
          fontSize: 30,
          narrow: { size: [92, 30] },
          upright: { at: 'right', x: -12, y: 16, size: [124, 36] },
        }),
      ),
    },
    scenes: {
      [bagScene]: container(
        {
          ...likeSymbol,
          states: {
            Default: to({ alpha: 0 }, 220),
            open: [on('closed', to({ alpha: 0 })), shown('active')],
            shake: [
              sound('scatter-2', 0.6),
              on('closed', repeat(5, to({ angle: 9, scale: 1.12 }, 60), to({ angle: -9, scale: 1.06 }, 60)), to({ angle: 0 }, 60)),
            ],
            reveal: [
              sound('coins', 0.7),
              par(
                on('closed', par(to({ scale: 1.5 }, 300), to({ alpha: 0 }, 300, 'in'))),
                [shown('active'), on('active', to({ scale: [0.3, 1] }, 380, 'spring'))],
                flare(460),
                burst(110, 460),
              ),
            ],
            Collect: [shown('active'), on('active', to({ scale: 1.24 }, 160), to({ scale: 1 }, 260, 'spring'))],
            RevealInActive: [on('closed', to({ alpha: 0 })), shown('inactive'), wait(120)],
          },
        },
        flash('#ffe87a'),
        content('active', theme, tiers),
        content('inactive', theme, tiers),
        container(
          { id: 'closed' },
          looks(
            { id: 'kind' },
            {
              bag: sprite(`${theme}/bag`),
              rainbow: container({}, halo(190, '#ffffff', { alpha: 0.6 }), sprite(`${theme}/rainbow-bag`)),
              ingot: sprite(`${theme}/ingot`, { size: [132, 132] }),
            },
          ),
        ),
        sparks,
      ),
      [coinScene]: container(
        { states: { show: to({ scale: [0.4, 1.1] }, 220, 'spring') } },
        rays(180, '#ffe46a', { alpha: 0.5 }),
        spark('#ffd040'),
        sprite('ui/coin', { size: [84, 84] }),
        text('', 'amount', { id: 'value', size: [130, 56], fontSize: 44 }),
      ),
    },
  };
};

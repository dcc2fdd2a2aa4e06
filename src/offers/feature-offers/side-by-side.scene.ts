import { container, full, holder, row, scene, sprite } from '../../engine/scenes/source.ts';
import { themedFrame, themedRibbon } from '../../framework/look/arena.ts';
import { closeButton } from '../../framework/look/buttons.ts';
import { timerChip } from '../../framework/look/controls.ts';
import { floating, glint, halo, rays } from '../../framework/look/parts.ts';
import { arriving } from '../../framework/look/popups.ts';
import { type Theme, themes } from '../../framework/look/theme.ts';

interface Look {
  readonly theme: Theme;
  readonly title: string;
  readonly hero: string;
  /** How many options there are usually. */
  readonly options: 2 | 3;
}
const looks: Readonly<Record<string, Look>> = {
  Double: { theme: { ...themes.jungle, accent: '#e8284c' }, title: 'featureOffer_double', hero: 'cherries', options: 2 },
  Decoy: { theme: { ...themes.lava, accent: '#1c8cd8' }, title: 'featureOffer_decoy', hero: 'scales', options: 3 },
  Gems: { theme: { ...themes.night, light: '#18a0d8', accent: '#f048b8' }, title: 'featureOffer_gems', hero: 'gem', options: 3 },
};

const popup = ({ theme, title, hero, options }: Look) =>
  container(
    {
      id: 'offer',
      size: [options * 336 + (options === 2 ? 320 : 70), 644],
      y: 32,
      fit: 0.81, // with room for what stands out at the top, and for the stamp card's plate
      narrow: { fit: 0.93, y: 28 },
      upright: { size: [690, 272 * options + 164], y: 50, fit: 0.95 },
      states: arriving('ribbon', 'hero', 'options'),
    },
    themedFrame(theme, rays(1500, theme.glow, { alpha: 0.4, ...(options === 2 && { x: -320 }) }), holder('popupBg')),
    container(
      options === 2
        ? { id: 'hero', at: 'left', x: -60, y: -20, size: [380, 380], upright: { at: 'top left', x: -20, y: -90, size: [230, 230] } }
        : { id: 'hero', at: 'top left', x: -60, y: -90, size: [220, 220], narrow: { x: -22, y: -122 }, upright: { x: -34, y: -104 } },
      halo(options === 2 ? 560 : 330, theme.glow),
      sprite(`FeatureOffer/${hero}`, { size: full, ...floating(8) }),
      glint(80, { at: 'top right', x: -40, y: 40 }, 2600),
    ),
    row({
      id: 'options',
      ...(options === 2 ? { at: 'bottom right', x: -28 } : { at: 'bottom' }),
      y: -22,
      gap: 12,
      upright: { at: 'bottom', x: 0, y: -24, flow: 'down', scale: 0.95 },
    }),
    themedRibbon(theme, title, {
      at: 'top',
      y: -44,
      size: [480, 90],
      x: -20, // clear of what the best option is called
      upright: { size: [450, 84], x: 70 }, // beside the hero
    }),
    timerChip({
      at: options === 2 ? 'bottom left' : 'top right',
      x: options === 2 ? 46 : -64,
      y: options === 2 ? -26 : 9,
      scale: options === 2 ? 1 : 0.88, // above what the best option is called
      upright: { at: 'top', x: 60, y: 56, scale: 1 },
    }),
    row({ id: 'stampProgressionHolder', at: 'bottom right', x: -20, y: 28 }),
    closeButton('btn_x', { x: 18, y: -20 }),
  );

export default Object.entries(looks).map(([name, look]) => scene(`FeatureOffer/${name}/sceneOffer@.object`, popup(look)));

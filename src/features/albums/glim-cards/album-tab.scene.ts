import { button, column, container, full, holder, row, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { floating, glint, halo, progressBar } from '../../../framework/look/parts.ts';
import { card, themes } from '../../../framework/look/theme.ts';

const theme = { ...themes.lava, light: '#c8501c', dark: '#4a1208' };

const album = container(
  { size: [400, 240] },
  button(
    'albumBtn',
    { size: full },
    card(theme, { edge: 'gold' }),
    halo(240, '#ffd890', { at: 'left', x: -24, alpha: 0.6 }),
    container(
      { at: 'left', x: 16, size: [150, 196], ...floating(4) },
      holder('tabCoverHolder', { size: full }, sprite('GlimCards/Album/outside', { size: full, stretch: 'fit' })),
      glint(54, { at: 'top right', x: 4, y: 8 }),
    ),
    column(
      { at: 'right', x: -16, size: [204, 'own'], gap: 14 },
      text('', 'label', { id: 'tabAlbumTxt', size: ['100%', 66], wrap: true, fontSize: 27 }),
      progressBar('tabProgress', { size: ['100%', 34], caption: text('', 'label-small', { id: 'tabProgressTxt' }) }),
      container(
        { id: 'shinyShow', size: ['100%', 34] },
        row(
          { size: ['own', '100%'], gap: 6, fit: 1 },
          sprite('GlimCards/Card/mark-possibleShiny', { size: [34, 34] }),
          text('album_shinyShow', 'caption'),
        ),
      ),
    ),
  ),
);

const packs = container(
  { size: [400, 88] },
  card(theme),
  row(
    { size: full, margin: [14, 6, 12, 6], gap: 12 },
    sprite('GlimCards/Pack/GOLD', { size: [52, 68], stretch: 'fit' }),
    text('', 'label', { id: 'tabPacksTxt', size: ['100%', 60], wrap: true, align: 'left', fontSize: 22 }),
    captionButton('tabPacksBtn', 'pack_open', { size: [130, 60], fontSize: 25 }),
  ),
);

export default [
  scene('GlimCardsVer2/Tab/sceneAlbumTab.object', album),
  scene(
    'GlimCardsVer2/Tab/sceneCardPackPluginContent.object',
    container({ size: [400, 88] }, holder('cardPackPluginHolder', { size: full })),
  ),
  scene('GlimCardsVer2/Tab/sceneTabPacks.object', packs),
];

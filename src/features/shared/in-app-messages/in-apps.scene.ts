import { button, container, full, holder, type OtherPlace, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { themes } from '../../../framework/look/theme.ts';

/** Upright, it is wide unless its box is high there too. */
const content = (isHigh: boolean) => {
  const upright = (high: OtherPlace, wide: OtherPlace) => ({ upright: isHigh ? high : wide });
  return container(
    {},
    holder('contentBackground'),
    container(
      { size: [314, 538], fit: 1, ...upright({ size: [500, 600] }, { size: [650, 258] }) },
      holder('contentImage', { y: -44, size: [240, 220], ...upright({ y: -28, size: [460, 256] }, { x: -190, y: 0 }) }),
      text('', 'title', {
        id: 'contentTitleTxt',
        at: 'top',
        y: 14,
        size: [280, 44],
        fontSize: 34,
        ...upright({ y: 10, scale: 1.4 }, { x: 130, y: 8 }),
      }),
      text('', 'title', {
        id: 'contentLineTxt',
        at: 'top',
        y: 54,
        size: [280, 52],
        fontSize: 44,
        ...upright({ y: 72, scale: 1.4 }, { x: 130, y: 46 }),
      }),
      text('', 'label-small', {
        id: 'contentBodyTxt',
        at: 'bottom',
        y: -94,
        size: [286, 108],
        wrap: true,
        fontSize: 27,
        ...upright({ y: -112, size: [380, 80], scale: 1.3 }, { x: 130, y: -92, size: [360, 62] }),
      }),
      captionButton('contentBtn', '', {
        textId: 'contentCaptionTxt',
        at: 'bottom',
        y: -11,
        size: [250, 74],
        ...upright({ y: -6, scale: 1.25 }, { x: 130 }),
      }),
    ),
  );
};

export default [
  scene('InApps/sceneInAppContent.object', content(false)),
  scene('InApps/sceneInAppHighContent.object', content(true)),
  scene(
    'InApps/sceneInAppPopup@.object',
    appeal(
      {
        theme: themes.candy,
        hero: holder('heroPicture', { x: 44, size: [280, 280], upright: { x: 0, y: 76, size: [370, 370] } }),
        title: ['', ''],
        body: '',
      },
      holder('coinsHolder', { size: [380, 60] }),
      captionButton('actionBtn', '', { textId: 'actionTxt', size: [360, 84] }),
    ),
  ),
  scene(
    'InApps/sceneInAppImage@.object',
    container(
      { size: [960, 600], fit: 0.92 },
      button('actionBtn', { size: full }, holder('image')),
      closeButton('closeBtn', { upright: { scale: 1.4 } }),
    ),
  ),
  scene(
    'Popups/LobbyPopups/sceneInAppCoinsField@.object',
    container(
      { size: [360, 52] },
      sprite('ui/field', { size: full }),
      sprite('ui/coin', { id: 'coinsImg', at: 'left', x: -12, size: [60, 60] }),
      text('', 'amount', { id: 'coinsTxt', size: full, margin: [54, 2, 18, 4], fontSize: 38 }),
    ),
  ),
];

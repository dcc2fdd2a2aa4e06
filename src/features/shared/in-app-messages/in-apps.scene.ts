import { button, container, full, holder, type Look, type Place, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { appeal } from '../../../framework/look/appeal.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { themes } from '../../../framework/look/theme.ts';

interface Places {
  readonly room: Place;
  readonly image: Place;
  readonly title: Place;
  readonly line: Place;
  readonly body: Place;
  readonly action: Place;
}
const content = (lying: Places, upright: Places, narrow = lying) => {
  const places = (part: keyof Places): Look => ({ ...lying[part], upright: upright[part], narrow: narrow[part] });
  return container(
    {},
    holder('contentBackground'),
    container(
      { fit: 1, ...places('room') },
      holder('contentImage', places('image')),
      text('', 'title', { id: 'contentTitleTxt', at: 'top', fontSize: 34, ...places('title') }),
      text('', 'title', { id: 'contentLineTxt', at: 'top', fontSize: 44, ...places('line') }),
      text('', 'label-small', { id: 'contentBodyTxt', at: 'bottom', wrap: true, fontSize: 27, ...places('body') }),
      captionButton('contentBtn', '', { textId: 'contentCaptionTxt', at: 'bottom', size: [250, 74], ...places('action') }),
    ),
  );
};

const tile = content(
  {
    room: { size: [314, 538] },
    image: { y: -44, size: [240, 220] },
    title: { y: 14, size: [280, 44] },
    line: { y: 54, size: [280, 52] },
    body: { y: -94, size: [286, 108] },
    action: { y: -11 },
  },
  {
    room: { size: [650, 258] },
    image: { x: -190, y: 0 },
    title: { x: 130, y: 8 },
    line: { x: 130, y: 46 },
    body: { x: 130, y: -92, size: [360, 62] },
    action: { x: 130 },
  },
);
const page = content(
  {
    room: { size: [690, 376] },
    image: { x: -172, size: [340, 340] },
    title: { x: 172, y: 16, size: [260, 44], scale: 1.3 },
    line: { x: 172, y: 74, size: [260, 52], scale: 1.3 },
    body: { x: 172, y: -112, size: [310, 116], scale: 1.1 },
    action: { x: 172, y: -14, scale: 1.2 },
  },
  {
    room: { size: [500, 600] },
    image: { x: 0, y: -28, size: [460, 256] },
    title: { x: 0, y: 10, scale: 1.4, size: [280, 44] },
    line: { x: 0, y: 72, scale: 1.4, size: [280, 52] },
    body: { x: 0, y: -112, size: [380, 80], scale: 1.3 },
    action: { x: 0, y: -6, scale: 1.25 },
  },
  {
    room: { size: [500, 380] },
    image: { x: -126, y: 0, size: [244, 244] },
    title: { x: 124, y: 20, size: [250, 44], scale: 1 },
    line: { x: 124, y: 64, size: [250, 56], scale: 1 },
    body: { x: 124, y: -106, size: [250, 140], scale: 1 },
    action: { x: 124, y: -14, size: [240, 74], scale: 1 },
  },
);

export default [
  scene('InApps/sceneInAppContent.object', tile),
  scene('InApps/sceneInAppPageContent.object', page),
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

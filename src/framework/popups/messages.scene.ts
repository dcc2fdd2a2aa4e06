import {
  container,
  full,
  holder,
  type Look,
  looks,
  row,
  scene,
  type SourceNode,
  sprite,
  text,
  visible,
} from '../../engine/scenes/source.ts';
import { captionButton } from '../look/buttons.ts';
import { halo } from '../look/parts.ts';
import { message } from '../look/popups.ts';
import { scrollBarScenes } from '../look/scroll-bar.ts';

const path = (name: string) => `Popups/CommonPopups/${name}@.object`;
/** What is wrong, as a picture that breaks through the frame. */
const hero = (icon: string): SourceNode => container({}, halo(280, '#ffe9a0', { alpha: 0.6 }), sprite(icon, { size: full }));
const heroPlace: Look = { at: 'left', x: -112, y: -34, size: [192, 192], upright: { at: 'top', x: 0, y: -266 } };
const besideHero: Look = { margin: [92, 8, 92, 92], upright: { margin: [8, 8, 8, 92] } };
const body = (look = {}): SourceNode => text('', 'body', { id: 'bodyTxt', wrap: true, size: full, align: 'middle', fontSize: 27, ...look });
const okButton = captionButton('okBtn', 'OK', { textId: 'okTxt', at: 'bottom', size: [240, 76] });

const generic = scene(
  path('sceneGenericPopup'),
  message(
    { size: [700, 370], title: '', close: 'closeBtn' },
    container(
      { ...heroPlace, x: -124, size: [220, 220], upright: { ...heroPlace.upright, y: -262 } },
      halo(320, '#ffe9a0', { alpha: 0.6 }),
      holder('heroIcon', { size: full }),
    ),
    body({ ...besideHero, fontSize: 34 }),
    row(
      {
        id: 'buttons',
        at: 'bottom',
        gap: 24,
        size: ['own', 76],
        states: { ShowOneButton: visible('rightBtn', false), ShowTwoButtons: visible('rightBtn') },
        state: 'ShowOneButton',
      },
      captionButton('leftBtn', 'OK', { textId: 'leftTxt', size: [250, 76] }),
      captionButton('rightBtn', '', { textId: 'rightTxt', colour: 'blue', size: [250, 76] }),
    ),
  ),
);

const generalError = scene(
  path('sceneGeneralErrorPopup'),
  message(
    { size: [640, 400], title: '', close: 'closeBtn', ground: 'blue', sound: 'error' },
    container(heroPlace, hero('ui/warning')),
    body({ ...besideHero, fontSize: 34 }),
    okButton,
  ),
);

const connectionLost = scene(
  path('sceneConnectionLost'),
  message(
    { size: [660, 420], title: '', close: 'closeBtn', ground: 'blue', sound: 'error' },
    looks({ id: 'main', ...heroPlace }, { UpGenericError: hero('ui/plug'), UpMachineDownloadError: hero('ui/cloud') }),
    body(besideHero),
    captionButton('mainBtn', '', { textId: 'mainTxt', at: 'bottom', size: [280, 76] }),
  ),
);

const contactSupport = scene(
  path('sceneContactSupport'),
  message(
    { size: [680, 400], title: '', close: 'closeBtn', ground: 'blue', sound: 'error' },
    container({ id: 'hero', ...heroPlace }, hero('ui/shield')),
    body(besideHero),
    row(
      { at: 'bottom', gap: 24, size: ['own', 76] },
      captionButton('supportBtn', 'popups_btnName_Support', { icon: 'chat', size: [280, 76] }),
      captionButton('okBtn', 'OK', { textId: 'okTxt', colour: 'blue', size: [220, 76] }),
    ),
  ),
);

const small = scene(
  path('sceneSmallGenericPopup'),
  message(
    { size: [600, 350], title: '', close: 'closeBtn' },
    container({ ...heroPlace, upright: { ...heroPlace.upright, y: -254 } }, hero('kit/mascot')),
    body({ ...besideHero, fontSize: 30 }),
    okButton,
  ),
);

export default [generic, generalError, connectionLost, contactSupport, small, ...scrollBarScenes('Popups/CommonPopups')];

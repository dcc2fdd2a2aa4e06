import { button, clip, column, container, full, holder, scene, sprite, text } from '../../../engine/scenes/source.ts';
import { asTyped } from '../../../framework/look/parts.ts';

const frame = button('bannerBtn', { size: full }, clip({ margin: 3 }, holder('bannerContent')), sprite('kit/card-edge', { size: full }));

const banner = container(
  {},
  holder('bannerPicture'),
  column(
    { size: ['100%', 'own'], margin: [62, 0, 62, 0], gap: 0 },
    text('', 'label', { id: 'bannerNameTxt', size: ['100%', 26], fontSize: 21, ...asTyped }),
    text('', 'label', { id: 'bannerYearsTxt', size: ['100%', 24], fontSize: 19 }),
  ),
);

export default [scene('Clans/Banners/sceneBannerFrame.object', frame), scene('Clans/Banners/sceneBanner.object', banner)];

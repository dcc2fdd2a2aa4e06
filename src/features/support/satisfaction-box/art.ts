import { art, icon } from '../../../../assets/package.ts';

const faces = ['pouting-face', 'slightly-frowning-face', 'neutral-face', 'grinning-face', 'star-struck'];

export default art('SatisfactionBox', {
  pictures: {
    ...Object.fromEntries(faces.map((name, i) => [`face-${i + 1}`, icon(name, 88)])),
    bubble: icon('speech-balloon', 150),
    heart: icon('sparkling-heart', 260),
  },
});

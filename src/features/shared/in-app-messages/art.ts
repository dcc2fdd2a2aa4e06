import { art, icon } from '../../../../assets/package.ts';

export default art('InApps', {
  pictures: { friends: icon('love-letter', 300), piggy: icon('pig-face', 300) },
});

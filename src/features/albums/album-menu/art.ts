import { art, icon } from '../../../../assets/package.ts';

export default art('GlimCardsVer2/AlbumMenu', {
  pictures: {
    tutorial: icon('clapper-board', 96),
    rules: icon('open-book', 96),
    history: icon('mantelpiece-clock', 96),
    archive: icon('card-file-box', 96),
  },
});

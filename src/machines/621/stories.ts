import { stories } from '../../stand-in/story.ts';

export default stories(
  { machine: 621 },
  {
    scrapbook: { taps: ['btn_album'], sees: 'itemsScroll', closes: ['btn_close'] },
    'a picture to turn over': { taps: ['btn_album', 'item_2'], sees: 'itemsScroll', closes: ['btn_close'] },
    'a locked page': { taps: ['btn_album', 'page_3'], sees: 'lockedItemsScroll', closes: ['btn_close'] },
  },
);

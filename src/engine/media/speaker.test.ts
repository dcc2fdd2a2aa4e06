/*
 * Checks which of a sound's addresses gets picked, with the browser's name and the answers of its
 * audio element stubbed for each row.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { playable } from './speaker.ts';

afterEach(() => void vi.unstubAllGlobals());

const [chrome, safari] = ['Chrome/120.0 Safari/537.36', 'Version/18.4 Mobile/15E148 Safari/604.1'];
const [ogg, mp3] = [{ 'audio/ogg': 'a.ogg' }, { 'audio/mpeg': 'a.mp3' }];
test.each([
  { userAgent: chrome, plays: /ogg|mpeg/, files: { ...ogg, ...mp3 }, gets: 'a.ogg' },
  { userAgent: safari, plays: /ogg|mpeg/, files: { ...ogg, ...mp3 }, gets: 'a.mp3' },
  { userAgent: safari, plays: /ogg|mpeg/, files: ogg, gets: 'a.ogg' },
  { userAgent: 'a phone', plays: /mp3/, files: { ...ogg, ...mp3 }, gets: 'a.mp3' },
])('$userAgent, which plays $plays, gets $gets of $files', ({ userAgent, plays, files, gets }) => {
  vi.stubGlobal('navigator', { userAgent });
  vi.stubGlobal(
    'Audio',
    class {
      /**
       * In the last row /mp3/ accepts `audio/mp3` but not `audio/mpeg`, so that file is found by
       * its second name alone.
       */
      canPlayType = (type: string) => (plays.test(type) ? 'maybe' : '');
    },
  );
  expect(playable(files)).toBe(gets);
});

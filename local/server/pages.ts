const page = (title: string, words: string) =>
  `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="margin:0;height:100vh;display:grid;place-content:center;text-align:center;font:20px sans-serif;color:#fff;background:#2a1068">
<h1>${title}</h1><p>${words}</p>`;

/** What stands in for the web pages to which the game has links, by path. */
export const pages: Readonly<Record<string, string>> = {
  'pages/support.html': page('Support', 'Here a player would write to the support.'),
  'pages/terms.html': page('Terms of service', 'Play coins only. They are worth no money.'),
  'pages/privacy.html': page('Privacy policy', 'This server keeps what you play on this machine, and tells nobody.'),
  'pages/verify': page('Verified', 'This server believes everybody. Go back to the game.'),
};

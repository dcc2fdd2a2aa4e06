/**
 * Builds the web pages as fixed strings when the module loads, and offers them by path. Only the
 * checkout has behaviour: its script takes its fields from the query, posts them as JSON to
 * `../checkout/pay`, and leaves with `paid` if the answer is ok, else `failed`; the other button
 * leaves with `cancelled`. `leave` does nothing unless the link starts with one of two known
 * prefixes, and it posts the link on the channel before it navigates. Backslashes in the script
 * are doubled because the template literal takes one of each pair.
 */
const page = (title: string, words: string) =>
  `<!doctype html><meta charset="utf-8"><meta name="viewport" content="width=device-width"><title>${title}</title>
<body style="margin:0;height:100vh;display:grid;place-content:center;text-align:center;font:20px sans-serif;color:#fff;background:#2a1068">
<h1>${title}</h1><p>${words}</p>`;

/** A browser can't open an app, so the stand-in phone also hears the return address on a channel. */
const checkout = `This is a stand-in: no money moves.<p><button id="pay">Pay nothing</button> <button id="back">Back to the game</button>
<script>
const fields = Object.fromEntries(new URLSearchParams(location.search));
function leave(status) {
  const link = fields.returnURL + '?status=' + status;
  if (!/^(glimmerbay:\\/\\/|https:\\/\\/links\\.glimmerbay\\.example\\/)/.test(link)) return;
  new BroadcastChannel('app links').postMessage(link);
  document.body.innerHTML = '<h1>You can go back to the game.</h1>';
  location.href = link;
}
pay.onclick = async () => leave((await fetch('../checkout/pay', { method: 'POST', body: JSON.stringify(fields) })).ok ? 'paid' : 'failed');
back.onclick = () => leave('cancelled');
</script>`;

/** What stands in for the web pages to which the game has links, by path. */
export const pages: Readonly<Record<string, string>> = {
  'pages/support.html': page('Support', 'Here a player would write to the support.'),
  'pages/terms.html': page('Terms of service', 'Play coins only. They are worth no money.'),
  'pages/privacy.html': page('Privacy policy', 'This server keeps what you play on this computer, and tells nobody.'),
  'pages/checkout.html': page('Checkout', checkout),
  'pages/responsible.html': page('Responsible gaming', 'Play for fun, and take breaks.'),
  'pages/inner-circle.html': page('The inner circle', 'Here a member would read about all benefits.'),
  'pages/maker.html': page('Mirabond', 'The makers of Glimmerbay.'),
  'pages/verify': page('Verified', 'This server believes everybody. Go back to the game.'),
};

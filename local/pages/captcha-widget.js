// Stands in for the service that tells people from programs. It believes whoever ticks the box within two minutes.
{
  let draw;
  window.grecaptcha = {
    render(id, { sitekey, callback, 'expired-callback': expired, 'error-callback': failed }) {
      const place = document.getElementById(id);
      let timer;
      draw = () => {
        place.innerHTML = '<label><input type="checkbox" /> I am not a robot</label>';
        place.querySelector('input').addEventListener('change', () => (sitekey ? window[callback]('stand-in-token') : failed()));
        clearTimeout(timer);
        timer = setTimeout(expired, 120_000);
      };
      draw();
    },
    reset: () => draw(),
  };
  window[new URL(document.currentScript.src).searchParams.get('onload')]();
}

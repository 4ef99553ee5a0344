/** Runs in the page or web view that shows the challenge; it passes by itself after a moment. */
export const captchaScript = `(() => {
  const source = new URL(document.currentScript.src);
  const widgets = new Map();
  let rendered = 0;

  async function solve(widget) {
    const run = ++widget.run;
    widget.token = undefined;
    widget.box.textContent = '… Verificando';
    await new Promise((resolve) => setTimeout(resolve, 300));
    try {
      const answer = await fetch(new URL('/captcha/token', source), { method: 'POST' });
      const { token } = await answer.json();
      if (run !== widget.run) return;
      widget.token = token;
      widget.box.textContent = '✓ Verificación local';
      widget.options.callback?.(token);
      widget.expiry = setTimeout(() => {
        widget.token = undefined;
        widget.options['expired-callback']?.();
        solve(widget);
      }, 290000);
    } catch {
      if (run !== widget.run) return;
      widget.box.textContent = '✕ Sin conexión';
      widget.options['error-callback']?.('network-error');
    }
  }

  function render(container, options) {
    const parent = typeof container === 'string' ? document.querySelector(container) : container;
    if (!parent) throw new Error('The captcha has no container');
    const box = document.createElement('div');
    const size = options.size === 'compact' ? 'width:150px;height:140px' : 'width:100%;height:65px';
    const isDark = options.theme
      ? options.theme === 'dark'
      : matchMedia('(prefers-color-scheme: dark)').matches;
    box.style.cssText = size + ';box-sizing:border-box;display:flex;align-items:center;' +
      'justify-content:center;border-radius:14px;font:14px Roboto,system-ui;' +
      (isDark ? 'background:#211c18;color:#aaa6a2' : 'background:#f3efea;color:#676563');
    parent.append(box);
    const id = 'local-' + ++rendered;
    const widget = { box, options, run: 0 };
    widgets.set(id, widget);
    solve(widget);
    return id;
  }

  const find = (id) => widgets.get(id ?? [...widgets.keys()].at(-1));

  window.turnstile = {
    render,
    ready: (callback) => callback(),
    getResponse: (id) => find(id)?.token,
    isExpired: (id) => !find(id)?.token,
    reset(id) {
      const widget = find(id);
      if (!widget) return;
      clearTimeout(widget.expiry);
      solve(widget);
    },
    remove(id) {
      const widget = find(id);
      if (!widget) return;
      clearTimeout(widget.expiry);
      widget.run += 1;
      widget.box.remove();
      widgets.delete(id);
    },
  };

  const onload = source.searchParams.get('onload');
  if (onload) window[onload]?.();
})();
`;

import { escape as escapeHtml } from 'es-toolkit/string';

/** A plain page that reads well on a phone; `content` is HTML. */
export const page = (title: string, content: string): string => `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>${escapeHtml(title)}</title>
<style>
  :root { color-scheme: light; }
  * { box-sizing: border-box; }
  body { margin: 0; min-height: 100vh; display: flex; flex-direction: column; align-items: center; padding: 10vh 20px 40px;
    background: linear-gradient(#0d47a1 0 34vh, #eef2f7 34vh); font: 17px/1.45 system-ui, -apple-system, Roboto, sans-serif; color: #17202b; }
  main { width: 100%; max-width: 400px; padding: 28px 24px; background: #fff; border-radius: 16px; box-shadow: 0 8px 30px #0b1f3a33; }
  h1 { margin: 0 0 4px; font-size: 26px; }
  p { margin: 0 0 20px; color: #46546a; }
  label { display: block; margin: 0 0 18px; font-weight: 600; }
  input { display: block; width: 100%; margin-top: 6px; padding: 14px; font: inherit; font-weight: 400; border: 2px solid #a9b6c6; border-radius: 10px; background: #fff; color: inherit; }
  input:focus-visible, button:focus-visible, a:focus-visible { outline: 3px solid #f9a825; outline-offset: 2px; }
  button, a.button { display: block; width: 100%; min-height: 54px; margin-top: 12px; padding: 14px; font: inherit; font-weight: 700; text-align: center;
    text-decoration: none; border: 2px solid #0d47a1; border-radius: 10px; background: #0d47a1; color: #fff; cursor: pointer; }
  button.plain, a.plain { background: #fff; color: #0d47a1; }
  button:disabled { opacity: 0.45; cursor: default; }
  [role=alert] { margin: 0 0 20px; padding: 12px 14px; border-radius: 10px; background: #fde7e9; color: #8c1220; font-weight: 600; }
  dl { margin: 0 0 20px; } dt { color: #46546a; font-size: 15px; } dd { margin: 0 0 12px; font-weight: 600; overflow-wrap: anywhere; }
</style>
</head>
<body>
<main>
${content}
</main>
</body>
</html>
`;

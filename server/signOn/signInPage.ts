import { escape as escapeHtml } from 'es-toolkit/string';
import { page } from '../page';

/** The sign-in page. It posts to its own address, which holds what the app asked for. */
export const signInPage = (username = '', message?: string): string =>
  page(
    'Sign in to Orvane',
    `<h1>Orvane</h1>
<p>Sign in to see your missions.</p>
${message ? `<div role="alert">${escapeHtml(message)}</div>` : ''}
<form method="post">
<label>Email
<input name="username" type="email" value="${escapeHtml(username)}" autocomplete="username" autocapitalize="none" required${username ? '' : ' autofocus'}>
</label>
<label>Password
<input name="password" type="password" autocomplete="current-password" required${username ? ' autofocus' : ''}>
</label>
<button type="submit">Sign in</button>
<button type="submit" class="plain" name="cancel" value="true" formnovalidate>Cancel</button>
</form>`,
  );

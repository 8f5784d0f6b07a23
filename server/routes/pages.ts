import { escape as escapeHtml } from 'es-toolkit/string';
import type { FastifyInstance } from 'fastify';
import { oneOf, record } from '../body';
import { type Context, Refusal } from '../context';
import { page } from '../page';
import { pageScript } from '../pageScript';
import { idOf } from '../query';
import { authorisationFor } from '../rules/authorisations';
import { PATHS } from '../signOn/accounts';
import { CLIENT_ID, type Tokens } from '../signOn/tokens';
import type { AuthorisationType } from '../types';
import { type MissionRecord, missionFor, newId } from '../world';

const HTML = 'text/html; charset=utf-8';
const CAN_GO_BACK =
  'Boolean(window.navigation ? navigation.canGoBack : /\\/(webview|authority)/.test(document.referrer))';

/** Another origin on this machine, which the app must not trust. */
const foreignAddress = (publicUrl: string): string => {
  const url = new URL('/foreign', publicUrl);
  url.port = String(Number(url.port || (url.protocol === 'https:' ? 443 : 80)) + 1);
  return url.href;
};

export const foreignPage = page(
  'Foreign page',
  `<h1>Foreign page</h1>
<p>This page belongs to somebody else. It asks the app for your tokens; the app must not answer.</p>
<dl><dt>Received</dt><dd id="received">nothing</dd></dl>
${pageScript(
  'true',
  `const onData = (value, data) => { received.textContent = typeof data === 'string' ? data : JSON.stringify(data); };
window.addEventListener('load', () => { tell('webview ready to login'); tell('{"kcRefresh":"x"}'); });`,
)}`,
);

const toolsPage = (title: string, text: string, links: string): string =>
  page(
    title,
    `<h1>${title}</h1>
<p>${text}</p>
<dl><dt>Signed in as</dt><dd id="who">…</dd><dt>Organisation</dt><dd id="organisation">…</dd></dl>
<div role="alert" id="problem" hidden></div>
<button id="renew" disabled>Renew session</button>
${links}
${pageScript(
  CAN_GO_BACK,
  `let tokens;
const show = (error) => { problem.hidden = false; problem.textContent = error.message; };
const ask = async (path) => (await fetch(path, { headers: { authorization: 'Bearer ' + tokens.kcToken } })).json();
const onData = async (value) => {
  if (value.kcToken) {
    tokens = value;
    renew.disabled = !tokens.kcRefresh;
    tell('webview awaiting params');
    who.textContent = (await ask('/sso${PATHS.userinfo}')).name ?? 'nobody';
  }
  if (value.webviewParams) {
    const { organisationId } = value.webviewParams;
    tell('{"ready":true}');
    const own = await ask('/mobileapi/user/organisations');
    organisation.textContent = Array.isArray(own) ? (own.find(({ id }) => id === organisationId)?.name ?? organisationId) : organisationId;
  }
};
renew.onclick = async () => {
  const reply = await fetch('/sso${PATHS.token}', {
    method: 'POST',
    body: new URLSearchParams({ client_id: '${CLIENT_ID}', grant_type: 'refresh_token', refresh_token: tokens.kcRefresh }),
  });
  const renewed = await reply.json();
  if (!reply.ok) return show(new Error(renewed.error_description));
  tokens = { kcToken: renewed.access_token, kcRefresh: renewed.refresh_token };
  tell(JSON.stringify({ kcRefresh: renewed.refresh_token }));
  renew.textContent = 'Session renewed';
};
window.addEventListener('unhandledrejection', ({ reason }) => show(reason));
window.addEventListener('load', () => tell('webview ready to login'));`,
)}`,
  );

const authorities: { [code: string]: { name: string; type: AuthorisationType } } = {
  nzl: { name: 'Airspace desk New Zealand', type: 'NZL_AIRSHARE' },
  usa: { name: 'Airspace desk United States', type: 'USA_LAANC' },
};
const authorityAt = (code: string) => {
  const authority = authorities[code];
  if (!authority) throw new Refusal(404, 'There is no such authority.');
  return authority;
};

const authorityPage = (name: string, mission: string, organisation: string): string =>
  page(
    name,
    `<h1>${escapeHtml(name)}</h1>
<p>Ask for permission to fly in controlled airspace.</p>
<dl><dt>Mission</dt><dd>${escapeHtml(mission)}</dd><dt>Organisation</dt><dd>${escapeHtml(organisation)}</dd></dl>
<div role="alert" id="problem" hidden></div>
<button data-decision="REQUEST">Request</button>
<button data-decision="REFUSE" class="plain">Refuse</button>
${pageScript(
  CAN_GO_BACK,
  `let token;
const onData = (value) => {
  if (value.kcToken) { token = value.kcToken; tell('webview awaiting params'); }
  if (value.webviewParams) tell('{"ready":true}');
};
for (const button of document.querySelectorAll('button')) button.onclick = async () => {
  const headers = { 'content-type': 'application/json', ...(token && { authorization: 'Bearer ' + token }) };
  const reply = await fetch(location.pathname, { method: 'POST', headers, body: JSON.stringify(button.dataset) });
  if (reply.ok) { location.href = (await reply.json()).next; return; }
  problem.hidden = false;
  problem.textContent = (await reply.json()).message;
};
window.addEventListener('load', () => tell('webview ready to login'));`,
)}`,
  );

const decisionOf = record({ decision: oneOf('REQUEST', 'REFUSE') }, 'decision');

type AuthorityParams = { Params: { code: string; missionId: string } };

/** The pages that the app shows in its web view: the operator's tools and the authorities' own pages. */
export const pages =
  (tokens: Tokens) =>
  (app: FastifyInstance, context: Context): void => {
    const foreign = `<a class="button plain" href="${escapeHtml(foreignAddress(context.publicUrl))}">Foreign page</a>`;
    const tools = toolsPage(
      'CRP Tools',
      'Look after the approvals of your organisation.',
      `<a class="button plain" href="/webview/second">Second page</a>\n${foreign}`,
    );
    const second = toolsPage(
      'Second page',
      'Go back to return to the tools.',
      `<a class="button plain" href="/webview">CRP Tools</a>\n${foreign}`,
    );
    app.get('/webview', async (_request, reply) => reply.type(HTML).send(tools));
    app.get('/webview/second', async (_request, reply) => reply.type(HTML).send(second));

    const missionAt = (missionId: string): MissionRecord => {
      const mission = context.world.missions.find(({ id }) => id === idOf(missionId));
      if (!mission) throw new Refusal(404, 'There is no such mission.');
      return mission;
    };

    app.get<AuthorityParams>('/authority/:code/airspace-authorisation/:missionId', async ({ params }, reply) => {
      const { name } = authorityAt(params.code);
      const mission = missionAt(params.missionId);
      const organisation = context.world.organisations.find(({ id }) => id === mission.organisationId);
      return reply.type(HTML).send(authorityPage(name, mission.name ?? 'Without a name', organisation?.name ?? ''));
    });

    app.post<AuthorityParams>(
      '/authority/:code/airspace-authorisation/:missionId',
      async ({ params, headers, body }) => {
        const { type } = authorityAt(params.code);
        const mission = missionAt(params.missionId);
        if (headers.authorization) {
          const caller = await tokens.caller(headers.authorization);
          if (!caller || !('userId' in caller)) throw new Refusal(401, 'Sign in first.');
          missionFor(context.world, caller.userId, mission.id);
        }
        const granted = decisionOf(body, '').decision === 'REQUEST';
        mission.airspaceAuthorisationList.push(
          authorisationFor(mission, {
            id: newId(context.world),
            authorisationType: type,
            ...(granted
              ? { conditionList: ['Call the tower before the first takeoff.'] }
              : { status: 'REJECTED', validity: 'INVALID' }),
          }),
        );
        return { next: `${context.publicUrl}/authority/${params.code}/redirect-to-orvane` };
      },
    );

    app.get<AuthorityParams>('/authority/:code/redirect-to-orvane', async ({ params }, reply) => {
      const { name } = authorityAt(params.code);
      const text = `<h1>${escapeHtml(name)}</h1><p>Your answer is on its way. Go back to Orvane.</p>${pageScript(CAN_GO_BACK, 'const onData = () => {};')}`;
      return reply.type(HTML).send(page(name, text));
    });
  };

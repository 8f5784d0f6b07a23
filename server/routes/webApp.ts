import { readFile } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { Refusal } from '../context';
import { page } from '../page';

const TYPES: { [extension: string]: string } = {
  '.css': 'text/css; charset=utf-8',
  '.gif': 'image/gif',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.map': 'application/json',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.txt': 'text/plain; charset=utf-8',
  '.wasm': 'application/wasm',
  '.webp': 'image/webp',
  '.woff': 'font/woff',
  '.woff2': 'font/woff2',
};
const PLATFORM =
  /^\/(authority|checkers|control|graphql|map|mapdata|mobileapi|publicapi|reachable|releases|sprites|sso|webview)(\/|$)/;

const EMPTY = page('Orvane', '<h1>Orvane</h1><p>The platform server is running. It was started without the app.</p>');

const isMissing = (error: unknown) =>
  ['ENOENT', 'EISDIR', 'ENOTDIR'].includes((error as NodeJS.ErrnoException).code ?? '');

/** Serves the app's bundle at all addresses without an endpoint. The app itself finds the screen for the address. */
export const serveWebApp = (app: FastifyInstance, webRoot: string | undefined): void => {
  const fileAt = async (path: string) => {
    if (!webRoot || path.includes('\0')) return undefined;
    const file = normalize(join(webRoot, path));
    if (!file.startsWith(normalize(webRoot + sep))) return undefined;
    return readFile(file).catch((error) => {
      if (isMissing(error)) return undefined;
      throw error;
    });
  };

  const pathOf = ({ url }: FastifyRequest): string => {
    try {
      return decodeURIComponent(new URL(url, 'http://localhost').pathname);
    } catch {
      throw new Refusal(400, 'The address is not valid.');
    }
  };

  app.setNotFoundHandler(async (request, reply) => {
    const path = pathOf(request);
    const asksForPage = request.method === 'GET' || request.method === 'HEAD';
    if (!asksForPage || PLATFORM.test(path)) throw new Refusal(404, `There is no ${request.method} ${path}.`);

    const file = await fileAt(path);
    if (file) return reply.type(TYPES[extname(path).toLowerCase()] ?? 'application/octet-stream').send(file);
    if (path.includes('.')) throw new Refusal(404, `There is no ${path}.`);
    return reply.type('text/html; charset=utf-8').send((await fileAt('/index.html')) ?? EMPTY);
  });
};

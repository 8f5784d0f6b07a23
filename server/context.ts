import type { FastifyInstance, FastifyRequest } from 'fastify';
import type { World } from './world';

/**
 * The objects that every part of the server is given. A reset replaces `world` as a whole: read it anew in each
 * request.
 */
export type Context = {
  world: World;
  /** Absolute addresses in replies begin with this; no slash at the end. */
  publicUrl: string;
  /** Called after each request that may have changed the world, so that it can be kept in a file. */
  changed(): void;
};

/** The caller: a user of the platform, or the holder of an airspace checker's token. */
export type Caller = { userId: number } | { checker: true; missionId?: number };

declare module 'fastify' {
  interface FastifyRequest {
    /** Set before the handler runs for everything that needs a token. */
    caller?: Caller;
  }
}

export type Routes = (app: FastifyInstance, context: Context) => void | Promise<void>;

/** Thrown by handlers; becomes the error body with the same `status`. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly details: {
      code?: string;
      fields?: Record<string, { code: string; message?: string }>;
      [key: string]: unknown;
    } = {},
  ) {
    super(message);
  }
}

/** The id of the user who calls. Throws a 401 if the caller is no user. */
export const userOf = (request: FastifyRequest): number => {
  if (request.caller && 'userId' in request.caller) return request.caller.userId;
  throw new Refusal(401, 'Sign in first.');
};

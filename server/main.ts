import { createServer } from './app';

const start = async () => {
  const { PORT = '4000', HOST, PUBLIC_URL, WEB_ROOT, STATE_FILE } = process.env;
  const server = await createServer({
    port: Number(PORT),
    host: HOST,
    publicUrl: PUBLIC_URL,
    webRoot: WEB_ROOT,
    stateFile: STATE_FILE,
    fresh: process.argv.includes('--fresh'),
  });
  console.log(`The platform server answers at ${server.url}`);

  const end = async () => {
    await server.close();
    process.exit(0);
  };
  process.once('SIGINT', end);
  process.once('SIGTERM', end);
};

start().catch((error) => {
  const taken = error.code === 'EADDRINUSE';
  console.error(
    taken ? `Port ${error.port} is taken. Stop the other program, or choose another port with PORT=….` : error,
  );
  process.exit(1);
});

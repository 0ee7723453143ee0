export async function bootstrap(): Promise<void> {
  await Promise.resolve();
}

import { SystemPrompts } from '@library/foundation/device/system-prompts';

/** The camera that looks away from the user. It is off as soon as the signal says so, however late it was permitted. */
export async function openCamera(signal: AbortSignal): Promise<MediaStream> {
  const video = { facingMode: 'environment' };
  const stream = await SystemPrompts.during(() =>
    navigator.mediaDevices.getUserMedia({ video, audio: false }),
  );
  const stop = () => stream.getTracks().forEach((track) => track.stop());
  signal.addEventListener('abort', stop);
  if (signal.aborted) stop();
  return stream;
}

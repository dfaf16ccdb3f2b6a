type CodeOptions = CredentialRequestOptions & { otp: { transport: ['sms'] } };

/**
 * Waits for the next SMS that contains this site's address, and returns the code in it. Returns undefined if the
 * browser does not support this, if the user does not allow it, or when `signal` is aborted.
 */
export async function nextSmsCode(signal: AbortSignal): Promise<string | undefined> {
  if (!('OTPCredential' in globalThis)) return undefined;
  const options: CodeOptions = { otp: { transport: ['sms'] }, signal };
  const credential = await navigator.credentials.get(options).catch(() => null);
  return (credential as { code?: string } | null)?.code;
}

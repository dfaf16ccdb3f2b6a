type CodeOptions = CredentialRequestOptions & { otp: { transport: ['sms'] } };

/**
 * The code of the next SMS that names this page, from phones whose browser reads it with the person's leave. Absent
 * otherwise, and once the signal ends the waiting.
 */
export async function nextSmsCode(signal: AbortSignal): Promise<string | undefined> {
  if (!('OTPCredential' in globalThis)) return undefined;
  const options: CodeOptions = { otp: { transport: ['sms'] }, signal };
  const credential = await navigator.credentials.get(options).catch(() => null);
  return (credential as { code?: string } | null)?.code;
}

import { useLayoutEffect, useState } from 'react';

/** Object URL of a local file. Revoked when the component unmounts. */
export function useFileAddress(file: Blob): string | undefined {
  const [address, setAddress] = useState<string>();

  useLayoutEffect(() => {
    const made = URL.createObjectURL(file);
    setAddress(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);

  return address;
}

import { useLayoutEffect, useState } from 'react';

/** Object URL of a local file. Revoked when the component unmounts. */
export function useObjectUrl(file: Blob): string | undefined {
  const [address, setAddress] = useState<string>();

  useLayoutEffect(() => {
    const objectUrl = URL.createObjectURL(file);
    setAddress(objectUrl);
    return () => URL.revokeObjectURL(objectUrl);
  }, [file]);

  return address;
}

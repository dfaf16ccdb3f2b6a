import { useLayoutEffect, useState } from 'react';

/** An address that shows a file of this phone, for as long as the component is there. */
export function useFileAddress(file: Blob): string | undefined {
  const [address, setAddress] = useState<string>();

  useLayoutEffect(() => {
    const made = URL.createObjectURL(file);
    setAddress(made);
    return () => URL.revokeObjectURL(made);
  }, [file]);

  return address;
}

import { useEffect, useState } from 'react';
import { CountDown } from './CountDown.tsx';

export const FromFiveMinutes = () => {
  const [seconds, setSeconds] = useState(300);
  useEffect(() => {
    const timer = setInterval(() => setSeconds((left) => Math.max(left - 1, 0)), 1000);
    return () => clearInterval(timer);
  }, []);
  return <CountDown seconds={seconds} />;
};

export const LastSeconds = () => <CountDown seconds={9} />;

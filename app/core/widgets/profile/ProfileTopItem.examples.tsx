import type { ReactNode } from 'react';
import { ProfileTopItem } from './ProfileTopItem.tsx';

const header = (children: ReactNode) => <div style={{ background: 'var(--color-title)' }}>{children}</div>;
const person = {
  isLoggedIn: true,
  isVerified: true,
  name: 'سارة بنت عبد الله القحطاني',
  phone: '+966512345678',
  imageUrl: '/pictures/blog.jpg',
  onLoginTap: () => {},
};

export const Verified = () => header(<ProfileTopItem {...person} />);

export const WithoutAPicture = () => header(<ProfileTopItem {...person} isVerified={false} imageUrl="" />);

export const LongName = () => header(<ProfileTopItem {...person} name={person.name.repeat(8)} />);

export const Guest = () => header(<ProfileTopItem {...person} isLoggedIn={false} imageUrl={undefined} />);

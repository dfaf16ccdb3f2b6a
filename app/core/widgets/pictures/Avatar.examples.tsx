import { Avatar } from './Avatar.tsx';

export const Person = () => <Avatar url="/pictures/blog.jpg" />;

export const WithoutAPicture = () => <Avatar url="" />;

export const Company = () => <Avatar url={undefined} size={45} placeholder="logo" />;

export const Broken = () => <Avatar url="data:image/png,broken" />;

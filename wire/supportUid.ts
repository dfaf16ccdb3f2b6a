/** The support team's id in chats about tickets. It belongs to no account. */
export const supportUid = 'QeshSupportTeam';

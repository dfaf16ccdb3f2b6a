/** The support team's user id in chats about tickets. No account has this id. */
export const supportUid = 'QeshSupportTeam';

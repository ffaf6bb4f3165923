#pragma once

// Looks another player up and shows his card. The player himself and computer-made opponents have none.
void openPlayer(int friendCode);

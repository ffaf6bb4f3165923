/*
 * Packs bone matrices as three rows each; the fourth row is left out.
 */
#include "engine/render/bone_pose.h"

#include "engine/render/program.h"

void BonePose::set(std::span<const Matrix4> moved)
{
    // Bones beyond MOST_BONES are dropped.
    rows.resize(std::min(moved.size(), size_t(MOST_BONES)) * 3);
    for (size_t i = 0; i < rows.size(); ++i) {
        const Matrix4& bone = moved[i / 3];
        const int row = int(i % 3);
        // The matrix is indexed by column first, so a row gathers one part of each column.
        rows[i] = {bone[0][row], bone[1][row], bone[2][row], bone[3][row]};
    }
}
